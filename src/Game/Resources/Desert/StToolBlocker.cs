namespace Quillfen.Tallyvale;

/// <summary>The tortoise in the gate: it sleeps while a rock is whole, then asks for apples, and eats them until the child has gone on.</summary>
public sealed class StToolBlocker(StStage desert) : GeneratorBase
{
    const float WakingSeconds = 4, SecondsBetweenAttempts = 5, SecondsBeforeMovingOn = 2;
    const int LowestPrice = 40, HighestPrice = 48;

    /// <summary>It is waking up, since <see cref="m_StartTime"/>.</summary>
    public bool m_DoAppear;

    public double m_StartTime;

    /// <summary>When the child last tried to feed it.</summary>
    public double m_StartConstructingTime = double.MinValue;

    bool hasLetPass;

    public void LD_ChoosePriceOfNextMiniScene() => (m_Logic.m_Cost, m_Logic.m_CostModelName) = (Chance.Whole(LowestPrice, HighestPrice + 1), Model.Apple);

    public override void ManualUpdate()
    {
        base.ManualUpdate();
        if (m_Logic.m_State == State.Opened)
            Sleep();
        else if (m_Logic.m_State == State.Constructing)
            Eat();
    }

    public override bool StartStateConstructing()
    {
        if (Clock.Time - m_StartConstructingTime < SecondsBetweenAttempts)
            return false;
        m_StartConstructingTime = Clock.Time;
        if (!base.StartStateConstructing())
            return false;
        desert.OpenNextMiniScene();
        return true;
    }

    void Sleep()
    {
        if (!m_DoAppear && desert.CountLeftRocksInMiniScene() == 0)
            (m_DoAppear, m_StartTime) = (true, Clock.Time);
        if (m_DoAppear && Clock.Time - m_StartTime > WakingSeconds)
            Offer();
    }

    void Eat()
    {
        if (!hasLetPass && Clock.Time - m_StartConstructingTime > SecondsBeforeMovingOn)
        {
            hasLetPass = true;
            desert.MoveOn();
        }
        if (hasLetPass && Camera.Main.Owner.Position.X >= desert.GetCurrentMiniSceneXMin())
            Owner.Active = false;
    }
}
