/*
 * Runs one tracing area that lies over a chest or over the hatch of a machine. It is built hidden;
 * SetStatePreTutor or StartDrawArea shows it, and Update must then run repeatedly, for it starts
 * the tutor after the delay and notes when the tracing is complete. m_State carries this between
 * the calls, and IsWaiting is derived from it. For a machine, Update and Close also keep
 * isTracedOn in step with that state.
 */
using Quillfen.Tallyvale.Sound;

namespace Quillfen.Tallyvale;

/// <summary>The area on a chest or a machine in which the child traces the answer after a tutor.</summary>
public sealed class BkDrawLetter
{
    public enum State { NotVisible, PreTutor, PreStarting, Starting, Drawable, Complete, Wrong }

    const float PointSpacing = 0.05f;

    public readonly NbrDrawMgr m_DrawArea;
    public readonly BkTrayBase m_LinkedTray;
    public State m_State;
    public int m_NumberToDraw;

    double m_StartTime;
    float m_DelayStarting;

    public BkDrawLetter(BkTrayBase slot)
    {
        (m_LinkedTray, m_DrawArea) = (slot, TracingArea.Build().Get<NbrDrawMgr>()!);
        HideDrawArea();
        ModelBank.m_CreatedLevelDir!.Add(GetTransform());
    }

    /// <summary>The child is asked to trace here now.</summary>
    public bool IsWaiting => m_State is not (State.NotVisible or State.Complete);

    public SceneObject GetTransform() => m_DrawArea.Owner;

    public void HideDrawArea() => (m_State, GetTransform().Active) = (State.NotVisible, false);

    /// <summary>
    /// The flag is dropped here because Update passes over a machine once the state is NotVisible,
    /// so it would otherwise stay set.
    /// </summary>
    public void Close()
    {
        HideDrawArea();
        (m_LinkedTray as BkTransfo2)?.isTracedOn = false;
    }

    public void SetStatePreTutor()
    {
        (m_State, GetTransform().Active) = (State.PreTutor, true);
        m_DrawArea.StartPreTutor();
    }

    /// <summary>Opens the area; the tutor begins after the delay.</summary>
    public void StartDrawAreaDelayed(Colour colour, float delay)
    {
        m_DelayStarting = delay;
        StartDrawArea(colour);
    }

    public void StartDrawArea(Colour colour)
    {
        (m_State, m_StartTime) = (State.Starting, Clock.Time);
        Fit();
        GetTransform().Active = true;
        SoundMgr.PlaySoundOnCam(Sounds.ChestClose, 0.1f);
        if (m_LinkedTray is BkTrayChest chest)
        {
            (m_NumberToDraw, m_DrawArea.m_Tutor_Speed) = (chest.m_GoalValue, 1);
            // The last argument is the worth of the digit in its column: a 3 in a column worth 10
            // gives 30.
            m_DrawArea.SetLetter(NbDrawLetterBk.GetLetter(m_NumberToDraw, PointSpacing), colour, m_NumberToDraw * BkMathFunc.GetValueOfColumn(chest.columnPower));
        }
        else
        {
            (m_NumberToDraw, m_DrawArea.m_Tutor_Speed) = (1, 2);
            m_DrawArea.SetLetter(NbDrawLetterBk.GetLetter_LL("1", PointSpacing, PointSpacing), colour, BkMathFunc.GetValueOfColumn(Machine.m_ColumnPowerHigh));
        }
    }

    /// <summary>Lays the area over its chest or its hatch. A hatch is small, so it takes fingers from further away.</summary>
    public void Fit()
    {
        var (place, side, reach) = m_LinkedTray is BkTrayChest chest
            ? (chest.LocalCentre, chest.ExternSide, 1)
            : (Machine.GetLocalPos() - Vector3.UnitZ, 2 * Machine.m_RadiusInt, 1.3f);
        (GetTransform().LocalPosition, GetTransform().LocalScale) = (place, new(side, side, 1));
        // The collider is scaled with the area: a hatch of radius 0.4 gives a side of 0.8, and 1.3
        // times that makes it 1.04 wide.
        m_DrawArea.Get<BoxCollider>()!.Size = new(reach);
    }

    public void Update()
    {
        if (m_LinkedTray is BkTransfo2 machine && m_State != State.NotVisible)
        {
            // This comes before the test for completion below, so the flag falls in the Update
            // after the one that sets Complete.
            machine.isTracedOn = IsWaiting;
            Fit();
        }
        if (!IsWaiting)
            return;
        if (m_State == State.Starting && Clock.Time > m_StartTime + m_DelayStarting)
        {
            m_DrawArea.StartTutor();
            m_State = State.Drawable;
        }
        if (m_DrawArea.m_IsComplete)
            m_State = State.Complete;
    }

    /// <summary>
    /// Use it only where the tray is known not to be a chest, because the cast throws on one.
    /// </summary>
    BkTransfo2 Machine => (BkTransfo2)m_LinkedTray;
}
