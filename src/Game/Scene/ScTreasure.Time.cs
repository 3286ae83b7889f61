namespace Quillfen.Tallyvale.Core;

// The logic clock: real time, not frame time, because apples ripen while the game is closed.
public sealed partial class ScTreasure
{
    /// <summary>Stretches steps under a second; testers wait ten times less.</summary>
    public long m_LogicTimeMultiplicator = 1;

    /// <summary>Asks that the next logic step lasts 20 seconds.</summary>
    public bool m_TimeSpanAccelerationDebug;

    void StepLogic()
    {
        LiftCover();
        var elapsed = TakeElapsed();
        BeeSwarmManager?.LogicUpdate(elapsed);
        foreach (var stage in m_Stages)
            stage.LogicUpdate(elapsed);
        HouseProgressionManager?.LogicUpdate(elapsed);
        m_TutoGlobal.ManualUpdate();
        actionManager.Update();
        if (IsModeEditorOrVexo && World.Input.WasPressed(Key.S))
            Save(true);
    }

    TimeSpan TakeElapsed()
    {
        var now = Clock.LocalNow;
        var elapsed = now - m_Logic.m_LastDate;
        m_Logic.m_LastDate = now;
        if (IsModeEditorOrVexo && (World.Input.WasPressed(Key.A) || m_TimeSpanAccelerationDebug))
        {
            elapsed = TimeSpan.FromSeconds(20);
            m_TimeSpanAccelerationDebug = false;
        }
        // Somebody set the clock back: nothing shall shrink for that.
        if (elapsed.TotalSeconds < -1)
            return TimeSpan.Zero;
        return elapsed.TotalSeconds < 1 ? new(elapsed.Ticks * m_LogicTimeMultiplicator) : elapsed;
    }
}
