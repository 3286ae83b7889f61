/*
 * Turns the stone desert into records and builds it again from them. ExportObjToData copies the
 * stage's position, its tools and the rocks of each stretch. Check mends records that contradict
 * themselves and reports a doubt for each kind of mistake. StStage_Extension restores the tools
 * first and then the stretches in order, since a stretch's place in the list is its number.
 */
namespace Quillfen.Tallyvale;

/// <summary>One stretch of the stone desert.</summary>
public sealed class PersistantData_StMiniScene : PersistantData_Base
{
    /// <summary>Every rock of this stretch is done.</summary>
    public bool finished;

    public List<PersistantData_StGeneratorRock> rocks = [];

    public override void Check(RecordCheck check)
    {
        // Empty rocks go before the count below, so that they cannot push real ones past the
        // limit.
        if (rocks.RemoveAll(static rock => rock.nbStones == 0) > 0)
            check.Doubt("has a rock without stones");
        if (rocks.Count > StStage.MostStones)
        {
            check.Doubt("has more rocks than a stretch has stones");
            rocks = rocks[..StStage.MostStones];
        }
        foreach (var rock in rocks.Where(static rock => rock.nbStonesLeft > rock.nbStones))
        {
            check.Doubt("has more stones left than a rock held");
            rock.nbStonesLeft = rock.nbStones;
        }
    }
}

public sealed class PersistantData_StGeneratorRock(bool exploded, int nbStones, int nbStonesLeft)
{
    public bool exploded = exploded;

    /// <summary>Stones that the rock held.</summary>
    [Within(1, StStage.MostStones)]
    public int nbStones = nbStones;

    /// <summary>Stones that still lie there.</summary>
    public int nbStonesLeft = nbStonesLeft;
}

/// <summary>
/// The fields it fills are inherited from the stage's own logic.
/// </summary>
public sealed class PersistantData_StoneStage : StStage.Logic
{
    public override void ExportObjToData(object source)
    {
        var stage = (StStage)source;
        m_CurrentMiniScene = stage.m_Logic.m_CurrentMiniScene;
        m_DataStToolMgr.ExportObjToData(stage.m_ToolMgr);
        // A null stretch is one that is finished. It is written without rocks rather than left
        // out, or the numbers of later stretches would shift.
        m_DataMiniScenes = stage.m_LMiniScene.ConvertAll(static stretch => new PersistantData_StMiniScene
        {
            finished = stretch == null,
            rocks = stretch?.m_LGenerator.ConvertAll(Export) ?? [],
        });
    }

    // The child is always in the last stretch.
    public override void Check(RecordCheck check)
    {
        // An empty list has no last stretch and is left alone. With five stretches and the number
        // 2, the number becomes 4.
        if (m_DataMiniScenes.Count == 0 || m_CurrentMiniScene == m_DataMiniScenes.Count - 1)
            return;
        check.Doubt("is not in its last stretch");
        m_CurrentMiniScene = m_DataMiniScenes.Count - 1;
    }

    static PersistantData_StGeneratorRock Export(StGeneratorRock rock) => new(rock.HasExploded(), rock.m_Logic.m_MaxItem, rock.CountItemToCollect());
}

public sealed class PersistantData_StToolMgr : PersistantData_ToolMgr;

public static class StToolMgr_Extension
{
    public static void ImportDataToObj(StToolMgr tools, PersistantData_StToolMgr data) =>
        ToolMgr_Extension.ImportDataToObj(tools, data, "StToolMgrPersistantDataException", "The m_Packer field is null within the PersistantData");
}

public static class StStage_Extension
{
    public static void ImportDataToObj(StStage stage, PersistantData_StoneStage data)
    {
        var current = stage.m_Logic.m_CurrentMiniScene = data.m_CurrentMiniScene;
        StToolMgr_Extension.ImportDataToObj(stage.m_ToolMgr, data.m_DataStToolMgr);
        stage.m_LMiniScene.Clear();
        // A number outside the list gives null here and ends the import just as a finished stretch
        // does, with m_LMiniScene empty.
        if (data.m_DataMiniScenes.ElementAtOrDefault(current) is not { finished: false } present)
            return; // the stage draws new rocks for this stretch
        // Of what lies behind, only the stones matter that the child has pushed along.
        for (var i = 0; i < current; i++)
        {
            var rocks = data.m_DataMiniScenes[i].rocks.FindAll(static rock => rock is { exploded: true, nbStonesLeft: > 0 });
            // With current at 7, stretches 0 to 7 minus LiveStretches count as finished even if
            // stones still lie there.
            stage.CreateNextMiniScene(rocks, finished: rocks.Count == 0 || i <= current - StStage.LiveStretches, keepsWayBack: false);
        }
        // The present stretch comes last and keeps whole and emptied rocks too, unlike those
        // behind it.
        stage.CreateNextMiniScene(present.rocks, finished: false, keepsWayBack: false);
        stage.m_Loading = true;
    }
}
