using Quillfen.Tallyvale.Actions;

namespace Quillfen.Tallyvale;

// Where the panel stands, and how it and everything on it follows the shape of the window.
public sealed partial class BkBasket
{
    /// <summary>So much of the open panel lies beyond the left edge of the screen: it may swing without showing its end.</summary>
    const float m_ExtraOnLeft = 4;

    /// <summary>The frame of the picture lies outside the panel's size.</summary>
    const float FrameWidth = 0.27f;

    /// <summary>How far the card of a counter reaches over the panel's edge.</summary>
    const float CounterOverhang = 0.78f;

    const float SignRadius = 0.7f;

    const float Depth = 10, ClosedOverhang = 1.5f, NarrowShape = 1.333f, WideShape = 1.7774778f;

    public required SceneObject m_Background, CounterFolder, m_SignPlus, m_SignNegSubstract, m_ArrowToCarrySubstract;

    /// <summary>Its folders hold all that belongs to one board.</summary>
    public required SceneObject Created;

    /// <summary>The slide with a swing at its end, and the one without.</summary>
    public required AnimationCurve m_Curve, m_CurveSimple;

    /// <summary>0 while it is closed and 1 while it is open; the slide moves it.</summary>
    float openness;

    float fittedShape;

    public Vector3 GetPosition() => Owner.Position;

    public Vector3 GetSize() => new(m_ExtraOnLeft + 2 * Camera.Main.HalfWidth * 0.93f, 2 * Camera.Main.HalfHeight * 0.95f, 1);

    /// <summary>Where the panel comes to rest before the camera.</summary>
    public Vector3 ComputeTargetPos(bool open)
    {
        var (screen, panel) = (Camera.Main.HalfWidth, GetSize().X / 2);
        return new(open ? panel - screen - m_ExtraOnLeft + 0.5f : ClosedOverhang - screen - panel, 0, Depth);
    }

    /// <summary>Puts it there at once.</summary>
    public void SetTargetPos(bool open)
    {
        openness = open ? 1 : 0;
        Place();
    }

    /// <summary>0 in the narrowest window, 1 in a usual one.</summary>
    float Wideness => (World.Screen.Shape - NarrowShape) / (WideShape - NarrowShape);

    float SignScale => float.Lerp(0.75f, 1, Math.Min(1, Wideness));

    /// <summary>Where the room for the board begins and ends on the open panel: beside the sign, and beside the counters.</summary>
    public float FreeLeft => -Camera.Main.HalfWidth - ComputeTargetPos(open: true).X + 2 * SignRadius * SignScale;

    public float FreeRight => Camera.Main.HalfWidth - ComputeTargetPos(open: true).X - 2 * CounterTemplate.HalfWidth;

    /// <summary>Where plus and minus stand: before the second line, and clear of the board.</summary>
    public Vector3 SignPlace => new(
        Math.Min(-3.62f - 1.76f * Wideness, m_Level.m_PosMin.X + 0.08f - SignRadius * SignScale),
        m_Level.Exists ? CostTray(0).LocalCentre.Y : 0,
        m_SignPlus.LocalPosition.Z);

    void ShowBackround(bool shown) => m_Background.Active = Created.Active = shown;

    ActionInterpolateCurve Slide(float to, AnimationCurve curve)
    {
        var slide = new ActionInterpolateCurve(curve, openness, to, OpeningSeconds);
        slide.m_UpdateValue = () =>
        {
            openness = slide.m_Result;
            Place();
        };
        return slide;
    }

    void Place()
    {
        Owner.LocalPosition = Vector3.Lerp(ComputeTargetPos(open: false), ComputeTargetPos(open: true), openness);
        // In a narrow window the counters would reach beyond the screen.
        var overhang = Owner.LocalPosition.X + GetSize().X / 2 + CounterOverhang - Camera.Main.HalfWidth;
        CounterFolder.LocalPosition = new(-Math.Max(0, overhang), 0, 0);
        if (fittedShape != World.Screen.Shape)
            Fit();
    }

    void Fit()
    {
        fittedShape = World.Screen.Shape;
        var size = GetSize().AsVector2();
        m_Background.Get<StretchedSprite>()!.Size = size + new Vector2(2 * FrameWidth);
        m_Background.Get<BoxCollider>()!.Size = size + new Vector2(2);
        m_CounterMgr.FollowPanelWidth(size.X);
        m_ButtonVisuMode.Owner.LocalPosition = m_ButtonVisuMode.Owner.LocalPosition with { X = size.X / 2 - 0.7f };
        if (m_IsOpen)
        {
            m_DrawReco.CarryInkThrough(m_Level.Fit);
            FitCostBoxes();
            FitAnswers();
        }
        FitSigns();
    }

    void FitSigns()
    {
        foreach (var sign in (ReadOnlySpan<SceneObject>)[m_SignPlus, m_SignNegSubstract])
            (sign.LocalPosition, sign.LocalScale) = (SignPlace, new(SignScale, SignScale, 1));
    }
}
