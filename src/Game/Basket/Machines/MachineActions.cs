using Quillfen.Tallyvale.Actions;
using Quillfen.Tallyvale.Sound;
using static Quillfen.Tallyvale.Actions.Script;
using static Quillfen.Tallyvale.Maths.InterpolateFct;

namespace Quillfen.Tallyvale;

/// <summary>The items in a machine spring onto a ring, where a child sees how many are missing to ten.</summary>
public sealed class ActionReorderTransfo(BkTransfo2 machine) : ActionScripted
{
    public readonly BkTransfo2 m_Transfo = machine;

    protected override ActionBase Write()
    {
        SoundMgr.PlaySoundOnCam(Sounds.HandReleaseInTransfo, 0.4f);
        var items = m_Transfo.m_LItem;
        return Together(items.Select((item, i) =>
            new ActionMoveItem(item, m_Transfo.GetLocalPos() + new Vector3(BkHandFunc.PosInWheel(i, items.Count, m_Transfo.m_RadiusInt), -1), 0.5f, Equations.ElasticEaseOut)));
    }
}

/// <summary>Something that a machine has made flies into its tray. Only then can it be picked up.</summary>
public abstract class ActionEject(ItemBase item, BkTransfo2 machine, BkTray tray) : ActionScripted
{
    /// <summary>Where it lands, give or take a little.</summary>
    protected abstract Vector3 Aim(BkTray tray, float radius);

    protected override ActionBase Write()
    {
        var (aim, spread) = (Aim(tray, tray.GetInternWidth() / 3), tray.GetInternWidth() / 15);
        var target = tray.FindNearestLocalInternPos(aim + new Vector3(Chance.Between(-spread, spread), Chance.Between(-spread, spread), 0));
        item.SetLocalPos(machine.GetLocalPos());
        item.Owner.Active = true;
        return InTurn(Pause(0.01f), Glide(item.Owner, target, 0.25f, Equations.BackEaseOut), Do(() => item.m_IsInAnimation = false));
    }
}

/// <summary>One of the ten items of a borrow: nine land on a ring, the tenth in its middle.</summary>
public sealed class ActionEjectOneItem(ItemBase item, int place, BkTransfo2 machine) : ActionEject(item, machine, machine.LowTray)
{
    protected override Vector3 Aim(BkTray tray, float radius) => tray.LocalCentre + new Vector3(BkHandFunc.PosInWheel(place, 10, radius), 0);
}

/// <summary>The pack of a carry: the very first lands near the middle, all later ones in turn on a ring.</summary>
public sealed class ActionEjectOnePack(ItemBase pack, int packsBefore, BkTransfo2 machine) : ActionEject(pack, machine, machine.HighTray)
{
    protected override Vector3 Aim(BkTray tray, float radius) =>
        (tray.posInternalMax + tray.posExternalMin) / 2 + new Vector3(packsBefore > 0 ? BkHandFunc.PosInWheel((packsBefore - 1) % 9, 9, radius) : default, 0);
}
