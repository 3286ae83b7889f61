using Quillfen.Tallyvale.Actions;
using static Quillfen.Tallyvale.Actions.Script;

namespace Quillfen.Tallyvale;

/// <summary>For one fish he breaks every rock of the stretch, and calls in the stones.</summary>
public sealed class StToolAccountant() : Accountant(1, Model.Fish)
{
    protected override bool HasWork =>
        StToolMgr.Inst?.m_Packer is { } packer && (packer.Quantity > 0 || packer.HasLyingTens)
        || StStage.Inst!.GetCurrentMiniScene().m_LGenerator.Exists(static rock => !rock.HasExploded() || rock.CountItemToCollect() > 0);

    protected override ActionBase Gather()
    {
        var rocks = StStage.Inst!.GetCurrentMiniScene().m_LGenerator;
        var packer = StToolMgr.Inst?.m_Packer;
        var packing = new ActionDelegate { DoActionEvent = () => packer?.Quantity > packer?.m_LItem.Count };
        return InTurn(new ActionRockExplose(rocks), packing, Pause(0.5f), new ActionStoneAccountantWizz(packer, rocks));
    }
}

/// <summary>Calls in the stones of the packer, its tens, and the stones that lie around these rocks.</summary>
public sealed class ActionStoneAccountantWizz(ApplePacker? packer, List<StGeneratorRock> rocks) : ActionGatherAll(packer)
{
    protected override IEnumerable<ItemBase> LooseItems() => [.. m_Packer?.LyingTens ?? [], .. rocks.SelectMany(static rock => rock.GetLItemToCollect())];
}

/// <summary>Strikes all rocks, each at a pace of its own, until none is whole.</summary>
public sealed class ActionRockExplose(List<StGeneratorRock> rocks) : ActionBase
{
    const float TMin = 0.1f, TMax = 0.3f;

    /// <summary>When each rock is struck next.</summary>
    readonly List<double> m_LTimeState = [];

    static double NextStrike => Clock.Time + Chance.Between(TMin, TMax);

    public override void StartAction()
    {
        base.StartAction();
        m_LTimeState.AddRange(rocks.Select(static _ => NextStrike));
        BkBasket.Inst?.AskToOpen();
    }

    public override bool Update_LL()
    {
        BkBasket.Inst?.AskToOpen(); // a great rock takes longer than one request lasts
        var isAnyWhole = false;
        for (var i = 0; i < rocks.Count; i++)
        {
            if (!rocks[i].HasExploded() && Clock.Time >= m_LTimeState[i])
            {
                rocks[i].AddOneStroke(rocks[i].SomePoint());
                m_LTimeState[i] = NextStrike;
            }
            isAnyWhole |= !rocks[i].HasExploded();
        }
        return isAnyWhole;
    }
}
