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
        m_Transfo.SizeItems();
        return Together(m_Transfo.m_LItem.Select((item, i) => new ActionMoveItem(item, m_Transfo.PlaceOnRing(i), 0.5f, Equations.ElasticEaseOut)));
    }
}

/// <summary>Something that a machine has made flies into its tray. Only then can it be picked up.</summary>
public abstract class ActionEject(ItemBase item, BkTransfo2 machine, BkTray tray) : ActionScripted
{
    protected override ActionBase Write()
    {
        item.SetLocalPos(machine.GetLocalPos());
        (item.Owner.Active, item.Owner.LocalScale) = (true, tray.ScaleOf(item));
        return InTurn(Pause(0.01f), Glide(item.Owner, tray.PlaceOf(item), 0.25f, Equations.BackEaseOut), Do(() => item.m_IsInAnimation = false));
    }
}

/// <summary>One of the ten items of a borrow.</summary>
public sealed class ActionEjectOneItem(ItemBase item, BkTransfo2 machine) : ActionEject(item, machine, machine.LowTray);

/// <summary>The pack of a carry.</summary>
public sealed class ActionEjectOnePack(ItemBase pack, BkTransfo2 machine) : ActionEject(pack, machine, machine.HighTray);
