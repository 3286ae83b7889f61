using Quillfen.Tallyvale.Sound;
using static Quillfen.Tallyvale.Utilities.TouchableManager;

namespace Quillfen.Tallyvale;

// The child leads the marker from point to point. All of it is measured on the screen, where the finger is.
public sealed partial class NbrDrawMgr
{
    /// <summary>How far before a point the finger may still be, as a share of the tolerance.</summary>
    const float percentageOfBackwardInAnisoDist = 0.33f;

    /// <summary>The same on the last points before a corner: whoever turns a little early must not leave the marker behind.</summary>
    const float BackwardAtCorners = 0.75f;
    const int CornerReach = 2;

    /// <summary>A finger that is lifted with no more than these to go has finished its stroke. An end that lies on the child's own beads looks finished.</summary>
    const int PointsForgiven = 4;

    /// <summary>How far from a point the finger may pass, as a share of the screen's height.</summary>
    public float m_DistToFingerInScreenPercent = 0.05f;

    /// <summary>The same as a share of the field that takes the finger: further off, a straight line would do for a 9 on a small chest.</summary>
    const float MostOfField = 0.2f;

    /// <summary>Only kept: how near a finger must be is measured on the screen.</summary>
    public float m_DistToFingerInWorld = 0.225f;

    AudioSource? m_SoundPen;
    Vector2 m_LastMousePos;

    /// <summary>Running index of the point to reach next; -1 before there is a marker.</summary>
    int m_Finger_CurrentPoint = -1;

    bool FollowsFinger => m_State is State.Tutor or State.Finger && m_Finger_CurrentPoint >= 0;
    int LastPoint => m_CurrentLetter.GetNbSplinePnt() - 1;
    float Tolerance => World.Screen.Height * Math.Min(m_DistToFingerInScreenPercent, MostOfField * Get<BoxCollider>()!.Bounds.Height / Camera.Main.View.Height);
    Vector2 FingerPosition => GetMyTouchPosition().AsVector2();

    public void SetFingerDistance(float distance) => m_DistToFingerInWorld = distance;

    public override void OnTouchDown()
    {
        base.OnTouchDown();
        m_LastMousePos = FingerPosition;
        OnEvtFinger();
    }

    public override void OnDrag()
    {
        base.OnDrag();
        if (FollowsFinger && Instance?.CurrentState == TouchState.Drag)
            m_SoundPen ??= SoundMgr.PlaySoundOnCam(Sounds.PenLoop, loop: true);
        OnEvtFinger();
    }

    public override void OnStationnary()
    {
        base.OnStationnary();
        if (Instance?.CurrentState == TouchState.Stationnary)
            StopPen();
    }

    public override void OnTouchCanceled()
    {
        base.OnTouchCanceled();
        StopPen();
    }

    public override void OnTouchUp()
    {
        base.OnTouchUp();
        StopPen();
        if (!FollowsFinger)
            return;
        var (afterStroke, afterGap) = (m_Finger_CurrentPoint, m_Finger_CurrentPoint);
        while (AreInOneStroke(m_Finger_CurrentPoint, afterStroke))
            if (!LiesOnBead(afterStroke++))
                afterGap = afterStroke;
        if (afterGap - m_Finger_CurrentPoint > PointsForgiven)
            return;
        LeadMarkerTo(Math.Min(afterStroke, LastPoint));
        if (afterStroke > LastPoint)
            StartExplosion();
    }

    void ResetFinger()
    {
        m_Finger_CurrentPoint = -1;
        GOFingerHead.Active = false;
        StopPen();
    }

    void StartFinger() => LeadMarkerTo(0);

    void StopPen()
    {
        if (m_SoundPen is { IsAlive: true })
            m_SoundPen.Owner.Destroy();
        m_SoundPen = null;
    }

    void OnEvtFinger()
    {
        var finger = FingerPosition;
        if (FollowsFinger && !OnDragFinger(finger))
            StartExplosion();
        m_LastMousePos = finger;
    }

    /// <summary>Takes all points that the finger has passed on its way here, in their order. False when the letter is done.</summary>
    bool OnDragFinger(Vector2 finger)
    {
        var from = m_LastMousePos;
        do
        {
            var index = m_Finger_CurrentPoint;
            var point = OnScreen(index);
            var closest = LLPntUtil.FindClosestPntInSegment2D(point, from, finger);
            if (Vector2.Distance(point, closest) >= Tolerance)
                return true;
            // The pen may come down from any side where a stroke begins.
            if (AreInOneStroke(index - 1, index))
            {
                from = closest;
                var ahead = Vector2.Dot(closest - point, NbrDrawLetter.Heading(OnScreen(index - 1), point));
                if (ahead < -(IsNearCorner(index) ? BackwardAtCorners : percentageOfBackwardInAnisoDist) * Tolerance)
                    return true;
            }
            LeadMarkerTo(Math.Min(index + 1, LastPoint));
        }
        while (m_Finger_CurrentPoint < LastPoint);
        return false;
    }

    bool IsNearCorner(int index)
    {
        for (var other = index; other <= index + CornerReach; other++)
            if (IsCorner(other))
                return true;
        return false;
    }

    // A corner stands in the line twice.
    bool IsCorner(int index) =>
        index < LastPoint && NbrDrawLetter.Heading(m_CurrentLetter.GetSplinePnt(index, out _), m_CurrentLetter.GetSplinePnt(index + 1, out _)) == default;

    bool LiesOnBead(int index)
    {
        var point = m_CurrentLetter.GetSplinePnt(index, out _);
        return m_LGOFingerTrail.Exists(bead => Vector2.Distance(bead.LocalPosition.AsVector2(), point) < LeastBeadDistance);
    }

    bool AreInOneStroke(int index, int other) => m_CurrentLetter.GetStrokeNum(index) == m_CurrentLetter.GetStrokeNum(other);

    Vector2 OnScreen(int index) => Camera.Main.WorldToScreen(Owner.ToWorld(new(m_CurrentLetter.GetSplinePnt(index, out _), BackDepth)));

    /// <summary>Leaves beads all the way up to there.</summary>
    void LeadMarkerTo(int index)
    {
        while (m_Finger_CurrentPoint < index)
        {
            var point = m_CurrentLetter.GetSplinePnt(++m_Finger_CurrentPoint, out var colour);
            Show(GOFingerHead, point, FrontDepth);
            ComputeFingerHeadOrientation(m_Finger_CurrentPoint, point);
            AddBead(m_LGOFingerTrail, GOFingerTrail, point, colour);
        }
    }

    /// <summary>The marker's tip shows where the stroke goes on; at the end of a stroke it stays as it is.</summary>
    void ComputeFingerHeadOrientation(int index, Vector2 point)
    {
        var next = IsCorner(index) ? index + 2 : index + 1;
        if (!AreInOneStroke(index, next))
            return;
        var way = m_CurrentLetter.GetSplinePnt(next, out _) - point;
        GOFingerHead.LocalAngles = new(0, 0, float.RadiansToDegrees(MathF.Atan2(-way.X, way.Y)));
    }
}
