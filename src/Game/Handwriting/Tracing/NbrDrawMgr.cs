using Quillfen.Tallyvale.Actions;
using Quillfen.Tallyvale.Utilities;
using Vexo.NumberSentenceToSpeech;
using static Quillfen.Tallyvale.Actions.Script;

namespace Quillfen.Tallyvale;

/// <summary>
/// Teaches how a digit is written: a tutor lays it out in pale beads, and the child leads a marker along them.
/// Its owner places and scales it, so that one letter unit spans the field to write in. <see cref="TracingArea"/> builds one.
/// </summary>
public sealed partial class NbrDrawMgr : Touchable
{
    public enum State { Empty, PreTutor, Tutor, Finger, Explosion }

    /// <summary>As the value to pronounce: nothing is said.</summary>
    public const int Silent = int.MaxValue;

    const float BackDepth = -1, FrontDepth = -3;
    const float LeastBeadDistance = 0.7f * NbrDrawLetter.UsualSpacing;

    // Seconds after the last point.
    const float TrailsStay = 0.15f, ExplosionLength = 0.5f;

    /// <summary>One bead of the tutor's line, and one of the child's.</summary>
    public required Template GOTutorTrail, GOFingerTrail;

    /// <summary>Waits where the digit begins; runs ahead of the tutor's beads; is led by the finger.</summary>
    public required SceneObject GOTutorHead, GOSubTutorHead, GOFingerHead;

    /// <summary>Holds the beads and the explosion, in the area's own space.</summary>
    public required SceneObject GODirectory;

    public Template? GOExplosion;

    /// <summary>Shows the way to a child who hesitates.</summary>
    public SceneObject? m_HandTuto;

    public NbrDrawLetter m_CurrentLetter = new();
    public bool m_IsComplete;

    readonly List<SceneObject> m_LGOTutorTrail = [], m_LGOFingerTrail = [];
    readonly ActionManager mActManager = new();
    State m_State;
    double m_TimeStart = -1;
    int m_ValueToPronounce = Silent;
    Colour m_Color = new(1, 0, 0);

    protected override void OnDisabled() => Reset();

    /// <summary>Forgets whatever was going on; <see cref="StartTutor"/> begins. The sizes have no effect.</summary>
    public void SetLetter(NbrDrawLetter letter, Colour colour, int valueToPronounce = Silent, float tutorSize = 0, float fingerSize = 0)
    {
        Reset();
        (m_CurrentLetter, m_ValueToPronounce) = (letter, valueToPronounce);
        SetColor(colour);
    }

    /// <summary>Shows only where the digit will begin.</summary>
    public void StartPreTutor()
    {
        Reset();
        Show(GOTutorHead, m_CurrentLetter.GetFirstTutorPnt(out _), BackDepth);
        Enter(State.PreTutor);
    }

    public void StartTutor()
    {
        StartPreTutor();
        Enter(State.Tutor);
        if (m_HandTuto != null && Get<NbrDrawTutoHand>() == null)
            Owner.Add(new NbrDrawTutoHand(this, m_HandTuto));
    }

    /// <summary>Runs once a frame by itself; an owner that calls it too does no harm.</summary>
    public override void ManualUpdate()
    {
        base.ManualUpdate();
        // A digit without strokes must not shut the child in.
        if (m_State == State.Tutor && m_CurrentLetter.GetNbSplinePnt() == 0)
            StartExplosion();
        else if (m_State == State.Tutor && !UpdateTutor())
            EndTutor();
        else if (m_State == State.Explosion && Clock.Time - m_TimeStart > ExplosionLength)
            EndExplosion();
        mActManager.Update();
    }

    public State GetState() => m_State;
    public bool IsComplete() => m_IsComplete;
    public bool PlayerHasFinishedDrawing() => m_State is State.Empty or State.Explosion;

    /// <summary>Where the tutor's beads lie in the world, in writing order.</summary>
    public List<Vector3> GetLPnt() => m_LGOTutorTrail.ConvertAll(static bead => bead.Position);

    void Enter(State state) => (m_State, m_TimeStart) = (state, Clock.Time);

    void Reset()
    {
        Enter(State.Empty);
        m_IsComplete = false;
        mActManager.RemoveAll();
        ResetTutor();
        ResetFinger();
        ClearTrails();
        GODirectory.ClearAllChild();
        Get<NbrDrawTutoHand>()?.Reset();
    }

    void SetColor(Colour colour)
    {
        m_Color = colour;
        m_CurrentLetter.SetAllStrokeColor(colour);
        foreach (var marker in (ReadOnlySpan<SceneObject>)[GOTutorHead, GOSubTutorHead, GOFingerHead])
            Tint(marker, colour);
    }

    void StartExplosion()
    {
        Enter(State.Explosion);
        GOFingerHead.Active = GOSubTutorHead.Active = false;
        StopPen();

        if (GOExplosion != null)
            Put(GOExplosion, default, BackDepth, m_Color);
        else
            EndExplosion();
        mActManager.Add(InTurn(Do(SayValue), Pause(GOExplosion == null ? 0 : TrailsStay), Do(ClearTrails)));
    }

    void EndExplosion()
    {
        Enter(State.Empty);
        m_IsComplete = true;
    }

    void SayValue()
    {
        if (m_ValueToPronounce != Silent)
            ProfileContextManager.Instance?.NumberSentenceToSpeechPlayer?.PlayAfterOthers(m_ValueToPronounce, Option.WIN);
    }

    void ClearTrails()
    {
        GOTutorHead.Active = false;
        Clear(m_LGOTutorTrail);
        Clear(m_LGOFingerTrail);

        static void Clear(List<SceneObject> trail)
        {
            foreach (var bead in trail)
                bead.DestroyNow();
            trail.Clear();
        }
    }

    /// <summary>Points lie closer in a bow than on a straight line; beads do not.</summary>
    void AddBead(List<SceneObject> trail, Template bead, Vector2 point, Colour colour)
    {
        if (trail.Count == 0 || Vector2.Distance(trail[^1].LocalPosition.AsVector2(), point) >= LeastBeadDistance)
            trail.Add(Put(bead, point, FrontDepth, colour));
    }

    SceneObject Put(Template template, Vector2 point, float depth, Colour colour)
    {
        var copy = template.Copy(GODirectory);
        Show(copy, point, depth);
        Tint(copy, colour);
        return copy;
    }

    static void Show(SceneObject thing, Vector2 point, float depth)
    {
        thing.LocalPosition = new(point, depth);
        thing.Active = true;
    }

    static void Tint(SceneObject thing, Colour colour)
    {
        foreach (var visual in thing.GetAllBelow<Visual>(includeInactive: true))
            visual.Colour = colour;
    }

    // The tutor lays out the digit, stroke after stroke.

    /// <summary>Seconds.</summary>
    const float PauseBetweenStrokes = 0.1f;

    /// <summary>How much white is in the beads that the child has not reached yet.</summary>
    const float Paleness = 0.5f;

    /// <summary>Digits in a second.</summary>
    public float m_Tutor_Speed = 1;

    public bool m_AnimTutorIsFinished;

    bool m_boolFirstFrame = true, m_Tutor_BetweenStroke;
    int m_Tutor_CurrentStroke, nextOfStroke;
    double m_Tutor_TimeStartStroke;

    public bool IsAnimTutorFinished() => m_AnimTutorIsFinished;

    void ResetTutor()
    {
        (m_boolFirstFrame, m_Tutor_BetweenStroke, m_AnimTutorIsFinished) = (true, false, false);
        m_Tutor_CurrentStroke = nextOfStroke = 0;
        GOSubTutorHead.Active = false;
    }

    /// <summary>False when the whole letter lies there.</summary>
    bool UpdateTutor()
    {
        if (m_boolFirstFrame)
        {
            (m_boolFirstFrame, m_Tutor_TimeStartStroke) = (false, Clock.Time);
            GOTutorHead.Active = false;
            StartFinger();
        }
        var time = (float)(Clock.Time - m_Tutor_TimeStartStroke);
        if (m_Tutor_BetweenStroke)
        {
            if (time > PauseBetweenStrokes)
                (m_Tutor_BetweenStroke, m_Tutor_TimeStartStroke) = (false, Clock.Time);
            return true;
        }
        if (UpdateTutor_Stroke(m_CurrentLetter.GetStroke(m_Tutor_CurrentStroke), time))
            return true;
        (m_Tutor_BetweenStroke, m_Tutor_TimeStartStroke, nextOfStroke) = (true, Clock.Time, 0);
        return ++m_Tutor_CurrentStroke < m_CurrentLetter.GetNbStroke();
    }

    /// <summary>Lays every bead that is due, so that neither speed nor a slow frame leaves a gap. False after the last one.</summary>
    bool UpdateTutor_Stroke(NbrDrawLetter.Stroke stroke, float time)
    {
        var points = stroke.m_LPntTutor;
        var due = Math.Min(MathF.Round(time * points.Count * m_Tutor_Speed * m_CurrentLetter.GetNbStroke()), points.Count - 1);
        for (; nextOfStroke <= due; nextOfStroke++)
        {
            Show(GOSubTutorHead, points[nextOfStroke], FrontDepth);
            AddBead(m_LGOTutorTrail, GOTutorTrail, points[nextOfStroke], Colour.Mix(stroke.m_Color, Colour.White, Paleness));
        }
        return nextOfStroke < points.Count;
    }

    void EndTutor()
    {
        m_AnimTutorIsFinished = true;
        GOSubTutorHead.Active = false;
        Enter(State.Finger);
    }
}
