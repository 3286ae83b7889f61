using System.Globalization;
using static Quillfen.Tallyvale.GeneratorBase;

namespace Quillfen.Tallyvale;

/// <summary>Owns the producers below its object: gives them time, and offers one after another.</summary>
public partial class GeneratorManager : Component
{
    /// <summary>In the order in which they are offered.</summary>
    public readonly List<GeneratorBase> m_LGenerator = [];

    protected override void OnStarted() => m_LGenerator.AddRange(FindGenerators());

    protected virtual IEnumerable<GeneratorBase> FindGenerators() => Owner.GetAllBelow<GeneratorBase>(includeInactive: true);

    public virtual void ManualStart() => m_LGenerator.Sort(CompareOrderOfGenerator);

    public virtual void ManualUpdate()
    {
        foreach (var generator in m_LGenerator)
            if (generator.m_Logic.m_StatePrec != State.None)
                generator.ShowStateVisual();
    }

    public virtual void LogicUpdate(TimeSpan elapsed)
    {
        foreach (var generator in m_LGenerator)
            generator.LogicUpdate(elapsed);
        GenerateToMax(0);
        if (TestGeneratorApparition())
            ApparitionOneGenerator();
    }

    /// <summary>Whether the next producer may be offered: once the one before it is opened.</summary>
    public virtual bool TestGeneratorApparition() =>
        !ThereIsAGeneratorToBuy() && GetNbGeneratorInState(State.Constructing) + GetNbGeneratorInState(State.InBox) == 0;

    /// <summary>Offers the first closed producer; false when there is none left.</summary>
    public bool ApparitionOneGenerator()
    {
        var next = m_LGenerator.Find(static generator => generator.m_Logic.m_State == State.Closed);
        next?.Offer();
        return next != null;
    }

    public virtual void EnterStage()
    {
        foreach (var generator in m_LGenerator)
            generator.EnterStage();
    }

    public void GenerateToMax(int ripe)
    {
        foreach (var generator in m_LGenerator)
            generator.GenerateToMax(ripe);
    }

    public bool ThereIsAGeneratorToBuy() => GetNbGeneratorInState(State.Buyable) > 0;

    public int GetNbGeneratorInState(State state)
    {
        var count = 0;
        foreach (var generator in m_LGenerator)
            if (generator.m_Logic.m_State == state)
                count++;
        return count;
    }

    public int CountProductionToCollect()
    {
        var count = 0;
        foreach (var generator in m_LGenerator)
            if (generator.m_Logic.m_State == State.Opened)
                count += generator.CountItemToCollect();
        return count;
    }

    public List<ItemBase> GetLItemToCollect() => [.. m_LGenerator.SelectMany(static generator => generator.GetLItemToCollect())];

    public static int CompareOrderOfGenerator(GeneratorBase a, GeneratorBase b) => a.m_Logic.m_Order - b.m_Logic.m_Order;

    /// <summary>Sets the producers as a new game has them. Below its head, the table has a line for each, in the order of their offers.</summary>
    public virtual void DecodeCSV(string resourceName)
    {
        var lines = World.Resources.TableLines(resourceName);
        for (var i = 1; i < lines.Length; i++)
        {
            var cells = lines[i].Split(';', ',');
            if (cells.Length < 2)
                continue;
            var line = new GeneratorBase.Logic { m_Order = i };
            DecodeSheetLine(ref line, cells);
            SetInfoToGoodGenerator(line);
        }
        m_LGenerator.Sort(CompareOrderOfGenerator);
    }

    public virtual void DecodeSheetLine(ref GeneratorBase.Logic line, string[] cells)
    {
        line.m_Key = cells[0];
        line.m_State = Enum.Parse<State>(cells[1]);
        line.m_StatePrec = State.Closed;
        line.m_MaxItem = int.Parse(cells[2], CultureInfo.InvariantCulture);
        line.m_AppleGrowingDelay = int.Parse(cells[3], CultureInfo.InvariantCulture);
        line.m_Cost = int.Parse(cells[4], CultureInfo.InvariantCulture);
        line.m_CostModelName = ModelUtility.GetModelFromName(cells[5]);
    }

    public virtual void SetInfoToGoodGenerator(GeneratorBase.Logic line)
    {
        if (m_LGenerator.Find(generator => generator.m_KeyNameForLD == line.m_Key) is { } found)
            found.SetInfoToGenerator(line);
        else
            Log.Error($"Generator non trouvé dans la scene: {line.m_Key}");
    }
}
