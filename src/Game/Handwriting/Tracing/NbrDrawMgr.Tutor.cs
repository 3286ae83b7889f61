namespace Quillfen.Tallyvale;

// The tutor lays out the digit, stroke after stroke.
public sealed partial class NbrDrawMgr
{
    /// <summary>Seconds.</summary>
    const float PauseBetweenStrokes = 0.1f;

    /// <summary>How much white is in the beads that the child has not reached yet.</summary>
    const float Paleness = 0.6f;

    /// <summary>Digits in a second.</summary>
    public float m_Tutor_Speed = 1;

    public bool m_AnimTutorIsFinished;

    bool m_boolFirstFrame = true, m_Tutor_BetweenStroke;
    int m_Tutor_CurrentStroke, nextOfStroke;
    float m_Tutor_TimeStartStroke;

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
        var time = Clock.Time - m_Tutor_TimeStartStroke;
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
