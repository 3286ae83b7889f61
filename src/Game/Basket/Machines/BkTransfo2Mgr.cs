using Quillfen.Tallyvale.Sound;
using Vexo.NumberSentenceToSpeech;
using static Quillfen.Tallyvale.BkBasket;

namespace Quillfen.Tallyvale;

/// <summary>All machines of a board: opens those that are needed, and takes what the hand drops into one.</summary>
public sealed class BkTransfo2Mgr(BkBasket basket, BkTrayMgr trays)
{
    public enum State { FarFromTransfo, EnteredTransfoSup, EnteredTransfoInf }

    /// <summary>How near the hand must come to drop items in, and to take them out.</summary>
    public const float m_TransfoRadiusExt = 1.5f, m_TransfoRadiusInt = 1;

    /// <summary>The first stands between the units and the tens.</summary>
    public readonly List<BkTransfo2> m_LTransformer = [];

    /// <summary>To the left and to the right of the column in which the hand works.</summary>
    public BkTransfo2? m_TransfoSup, m_TransfoInf;

    public State m_State, m_PreviousState;

    readonly BkTrayMgr m_TsTrayMgr = trays;
    readonly Template m_TransfoModel = BoardTemplates.Find(BoardTemplates.Machine);

    /// <summary>Frames until machines open by themselves.</summary>
    int m_WaitTrame = 2;

    public BkTransfo2? GetTransfoSup(int column) => column >= 0 && column < m_LTransformer.Count ? m_LTransformer[column] : null;
    public BkTransfo2? GetTransfoInf(int column) => GetTransfoSup(column - 1);
    public BkTransfo2? FindTransfo(float x, float y) => FindNearest(x, y, m_TransfoRadiusExt);
    public BkTransfo2? FindTransfoInternal(float x, float y) => FindNearest(x, y, m_TransfoRadiusInt);
    public bool IsInOneTransfo(float x, float y) => FindTransfo(x, y) != null;
    public bool IsInTransfo() => m_State != State.FarFromTransfo || m_PreviousState != State.FarFromTransfo;

    public Vector3 GetLeftTransfoSup() => Beside(m_TransfoSup, -1);
    public Vector3 GetRightTransfoSup() => Beside(m_TransfoSup, 1);
    public Vector3 GetLeftTransfoInf() => Beside(m_TransfoInf, -1);
    public Vector3 GetRightTransfoInf() => Beside(m_TransfoInf, 1);

    public void CreateTransfo(int count)
    {
        for (var column = 0; column < count; column++)
            m_LTransformer.Add(new(basket, m_TransfoModel, column));
    }

    public void Fit()
    {
        foreach (var machine in m_LTransformer)
            machine.Fit(Math.Min(0.52f, m_TsTrayMgr.GetWidth() / m_TsTrayMgr.m_NbColumn / 4.4f));
    }

    public void SetVisuMode(VisuMode mode)
    {
        var showsCards = mode == VisuMode.ShowCard;
        SoundMgr.PlaySoundOnCam(showsCards ? Sounds.TransfoClose : Sounds.TransfoOpen, 0.1f);
        foreach (var machine in m_LTransformer)
        {
            if (showsCards)
                machine.SetOnOff(false);
            machine.m_IsBlockedInModeCard = showsCards;
        }
    }

    public void Update()
    {
        foreach (var machine in m_LTransformer)
            machine.Update();
        if (m_WaitTrame > 0)
            m_WaitTrame--;
        else
            foreach (var machine in m_LTransformer)
                machine.SetOnOff(MustBeOn(machine));
    }

    /// <summary>With guidance a machine is open only while its column must carry or borrow; without, whenever it is idle.</summary>
    bool MustBeOn(BkTransfo2 machine)
    {
        var column = machine.m_ColumnPowerLow;
        var isIdle = !machine.ContainsSomething() && machine.IsClosedAndNotMoving();
        if (basket.GetGuideMode() != GuideMode.FullyGuided)
            return machine.m_IsOn || isIdle;
        if (!basket.CurrentIsAddition())
            return MustOpenTransfoInSubstraction(column);
        return (machine.m_IsOn || isIdle) && (machine.m_LItem.Count > 0 || m_TsTrayMgr.CountNbInColumnAndHand(column) > 9);
    }

    /// <summary>Whether the columns up to this one cannot pay their part of the price.</summary>
    public bool MustOpenTransfoInSubstraction(int column)
    {
        var value = 0L;
        for (var i = 0; i <= column; i++)
            value += (long)m_TsTrayMgr.CountNbInColumnAndHand(i) * BkMathFunc.GetValueOfColumn(i);
        return value < 0;
    }

    public void PrepareTransfoFx(int column) => (m_TransfoSup, m_TransfoInf) = (GetTransfoSup(column), GetTransfoInf(column));

    /// <summary>Items shrink while they are held over a machine that would take them. Where two reach into each other, the nearer one does.</summary>
    public void DoTransfoFx(BkHand hand)
    {
        m_PreviousState = m_State;
        var toInf = m_TransfoInf is { m_IsOn: true } && MayBreakPack(m_TransfoInf) ? DistanceTo(m_TransfoInf) : float.MaxValue;
        var toSup = m_TransfoSup is { m_IsOn: true } && basket.CurrentIsAddition() ? DistanceTo(m_TransfoSup) : float.MaxValue;
        m_State = hand.CountItemInHand() == 0 || Math.Min(toInf, toSup) >= m_TransfoRadiusExt ? State.FarFromTransfo
            : toInf < toSup ? State.EnteredTransfoInf : State.EnteredTransfoSup;
        if (m_State != State.FarFromTransfo)
            hand.SetLItemScale(0.5f);
        else if (m_PreviousState != State.FarFromTransfo)
            hand.SetLItemScale(1);

        float DistanceTo(BkTransfo2 machine) => machine.DistanceTo(hand.m_HandPos.X, hand.m_HandPos.Y);
    }

    /// <summary>A subtraction cannot carry, so a pack that was broken without need could never be put together again.</summary>
    bool MayBreakPack(BkTransfo2 machine) => basket.CurrentIsAddition() || MustOpenTransfoInSubstraction(machine.m_ColumnPowerLow);

    /// <summary>True when a machine has taken care of what the hand held.</summary>
    public bool ReleaseHand(BkHand hand)
    {
        var state = m_State;
        m_State = m_PreviousState = State.FarFromTransfo;
        if (state == State.EnteredTransfoSup)
            Carry(m_TransfoSup!, hand.LetGo());
        else if (state == State.EnteredTransfoInf)
            Borrow(m_TransfoInf!, hand.LetGo());
        return state != State.FarFromTransfo;
    }

    static void Carry(BkTransfo2 machine, List<ItemBase> items)
    {
        machine.m_LItem.AddRange(items);
        var count = machine.m_LItem.Count;
        Voice?.AbortWaitingSentences(); // of counts that come too quickly the last is said
        Voice?.PlayAfterOthers(Math.Min(10, count) * BkMathFunc.GetValueOfColumn(machine.m_ColumnPowerLow), Option.BASE);
        if (count < 10)
        {
            machine.MActionManager.Add(new ActionReorderTransfo(machine));
            return;
        }
        machine.AddTenItems();
        machine.GiveBack(machine.m_LItem, machine.LowTray);
        machine.SetOnOff(false);
    }

    static void Borrow(BkTransfo2 machine, List<ItemBase> packs)
    {
        if (packs.Count == 0)
            return;
        packs[0].Destroy();
        machine.AddPack();
        machine.GiveBack(packs[1..], machine.HighTray);
    }

    // The nearest, because the machines of narrow columns reach into each other.
    BkTransfo2? FindNearest(float x, float y, float reach)
    {
        BkTransfo2? nearest = null;
        foreach (var machine in m_LTransformer)
            if (machine.DistanceTo(x, y) < reach)
                (nearest, reach) = (machine, machine.DistanceTo(x, y));
        return nearest;
    }

    static Vector3 Beside(BkTransfo2? machine, int side) => machine!.GetPos() + side * m_TransfoRadiusExt * Vector3.UnitX;
}
