using System.Globalization;
using Quillfen.Tallyvale.Core.Animation;
using Quillfen.Tallyvale.Sound;
using Quillfen.Tallyvale.Utilities;
using static Quillfen.Tallyvale.MarketBubbleManager;

namespace Quillfen.Tallyvale;

/// <summary>
/// The speech bubble of an offer: up to two numbers and two pictures. It floats and stays in sight while the child can pay,
/// and is pale while not.
/// </summary>
public class MarketBubble : Touchable
{
    public delegate void MktBubbleEvent(MarketBubble bubble);

    /// <summary>How much nearer it comes while it waits at the edge of the screen.</summary>
    const float EdgeLift = 3;

    const float Volume = 0.4f;

    /// <summary>What it keeps free beside itself, and above and below itself while it floats.</summary>
    internal const float Margin = 0.12f;

    static readonly Colour m_BubbleDeactivatedColor = Colour.White.WithAlpha(140 / 255f);

    /// <summary>The frame of an offer that is too dear stays opaque, and its number keeps its colour: the price is what the child saves up for.</summary>
    static readonly Colour paleGround = Colour.FromHex("E9E4E6");

    /// <summary>The offer was accepted; raised after <see cref="m_Action"/>.</summary>
    public event MktBubbleEvent? OnClick;

    public Action? m_Action;

    /// <summary>Its home: where it stood when it started.</summary>
    public Vector3 m_LocalPos;

    public bool m_DealIsPossible = true, m_BubbleIsOutOfScreen;
    public bool m_BubbleAlwaysOnScreen = true, m_BlockLevitator, centerCollider = true;
    public double m_LastTimeClic;
    public float m_WaitAfterClic = 3;

    /// <summary>The frame with its pointer, and the one without.</summary>
    public SceneObject? m_TextBull, m_TextNullWithoutLink;

    public TextMesh? m_TextNum1, m_TextNum2;

    /// <summary>What stands in the place of each picture: a placeholder at first, then the picture.</summary>
    public SceneObject? m_Icon1, m_Icon2;

    public SceneObject? m_GOModel1, m_GOModel2;

    /// <summary>Picture of the frame whose pointer is on the other side.</summary>
    public string? turnedFrame;

    List<Sprite> m_bubbleSprites = [];
    Levitator? m_Levitator;

    /// <summary>How far beyond the edge of the screen its home lies: below 0 on the left, 0 in sight.</summary>
    internal float beyond;

    /// <summary>The child is to see it wherever its home lies.</summary>
    internal bool staysInSight;

    internal Box Body => Get<Collider>()!.Bounds;

    public IconEnum IconEnum1 { get; private set; }
    public IconEnum IconEnum2 { get; private set; }
    public Model ModelName1 { get; private set; }
    public Model ModelName2 { get; private set; }

    /// <summary>Before a house another price would pass for the house's own, and cover its rooms.</summary>
    bool IsStranger => m_BubbleIsOutOfScreen && HouseProgressionManager.Inst?.Visited is { } house && !IsPartOf(Owner, house.Owner);

    protected override void OnStarted()
    {
        m_LocalPos = Owner.LocalPosition;
        m_Levitator = Owner.GetBelow<Levitator>();
        CollectParts();
    }

    public override void ManualUpdate()
    {
        m_Levitator?.Enabled = !m_BlockLevitator && m_DealIsPossible;
        var lift = m_BubbleAlwaysOnScreen && m_BubbleIsOutOfScreen ? EdgeLift : 0;
        Owner.LocalPosition = m_LocalPos - new Vector3(0, 0, lift);
        // Only its picture comes nearer: it takes no taps from what it covers.
        if (m_BubbleAlwaysOnScreen || centerCollider)
            Get<Collider>()?.Centre = new(0, 0, lift);

        var (place, view) = (Owner.Position, Camera.Main.View);
        beyond = m_BubbleAlwaysOnScreen ? place.X - Math.Clamp(place.X, view.Min.X, view.Max.X) : 0;
        m_BubbleIsOutOfScreen = beyond != 0;
        // Beside the open basket only a strip of the stage is left.
        staysInSight = m_BubbleAlwaysOnScreen && m_DealIsPossible && BkBasket.Inst is not { m_IsOpen: true } && !IsStranger;
    }

    /// <summary>While it waits at the edge of the screen it has no pointer.</summary>
    internal void ShowWaiting(bool waits)
    {
        m_TextBull?.Active = !waits;
        m_TextNullWithoutLink?.Active = waits;
    }

    protected override void OnEnabled() => Inst?.shown.Add(this);
    protected override void OnDisabled() => Inst?.shown.Remove(this);

    public override void OnTouchUp()
    {
        Owner.GetBelow<Animator>()?.SetTrigger("DoClic");
        if (!m_BubbleIsOutOfScreen && IsTap)
        {
            if (m_DealIsPossible)
                Accept();
            else
                Decline();
        }
        base.OnTouchUp();
    }

    public virtual void SetInt1(int number) => Write(m_TextNum1, number);
    public void SetInt2(int number) => Write(m_TextNum2, number);
    public void SetColor1(Colour _Col) => m_TextNum1?.Colour = _Col;
    public void SetColor2(Colour _Col) => m_TextNum2?.Colour = _Col;
    public void SetAction(Action? _Act) => m_Action = _Act;

    public void SetModel1(Model _ModelName, int _Column = 0)
    {
        var model = ModelBank.GetModel(ModelName1 = _ModelName);
        SetColor1(model.GetColor());
        Replace(ref m_Icon1, m_GOModel1 = model.CreateIcon(_Column));
    }

    public void SetModel2(Model _ModelName)
    {
        var model = ModelBank.GetModel(ModelName2 = _ModelName);
        SetColor2(model.GetColor());
        Replace(ref m_Icon2, m_GOModel2 = model.CreateIcon(0));
    }

    public void SetIcon1(IconEnum _Icon) => Replace(ref m_Icon1, InstantiateIcon(IconEnum1 = _Icon));
    public void SetIcon2(IconEnum _Icon) => Replace(ref m_Icon2, InstantiateIcon(IconEnum2 = _Icon));

    public void SetDealPossible(bool _b)
    {
        m_DealIsPossible = _b;
        var tint = _b ? Colour.White : m_BubbleDeactivatedColor;
        foreach (var sprite in m_bubbleSprites)
            sprite.Colour = _b || IsPartOf(sprite.Owner, m_Icon1) || IsPartOf(sprite.Owner, m_Icon2) ? tint : paleGround;
    }

    /// <summary>Turns the pointer to the other side. Numbers and pictures keep their order, so the offer still reads from price to gain.</summary>
    public void SetLeftSideBubble()
    {
        if (turnedFrame != null && m_TextBull?.Get<Sprite>() is { } frame)
            (frame.Picture, turnedFrame) = (turnedFrame, frame.Picture);
    }

    static bool IsPartOf(SceneObject? part, SceneObject? whole) => part != null && (part == whole || IsPartOf(part.Parent, whole));

    void Accept()
    {
        if (ScTreasure.Inst?.GetCurrentStage() != ScTreasure.StageChoice.Map)
            SoundMgr.PlaySoundOnCam(Sounds.BubbleAcceptDeal, Volume);
        if (Clock.Time <= m_LastTimeClic + m_WaitAfterClic)
            return;
        m_Action?.Invoke();
        OnClick?.Invoke(this);
        m_LastTimeClic = Clock.Time;
    }

    /// <summary>Tells the price to a child who cannot read it yet.</summary>
    void Decline()
    {
        if (int.TryParse(m_TextNum1?.Text, CultureInfo.InvariantCulture, out var price))
            ProfileContextManager.Instance?.TappedNumber.Say(price);
        else
            SoundMgr.PlaySoundOnCam(Sounds.BubbleDeclineDeal, Volume);
    }

    void Replace(ref SceneObject? old, SceneObject picture)
    {
        if (old == null)
            throw new InvalidOperationException($"{this} has no place for this picture.");
        picture.SetParent(old.Parent);
        (picture.LocalPosition, picture.LocalAngles, picture.LocalScale) = (old.LocalPosition, old.LocalAngles, old.LocalScale);
        old.DestroyNow();
        old = picture;
        CollectParts();
    }

    void CollectParts()
    {
        m_bubbleSprites = Owner.GetAllBelow<Sprite>(includeInactive: true);
        SetDealPossible(m_DealIsPossible);
    }

    /// <summary>A long number shrinks to the room that it has.</summary>
    static void Write(TextMesh? text, int number)
    {
        const float digitsThatFit = 3.6f;
        text?.Text = number.ToString(CultureInfo.InvariantCulture).PadRight(2);
        text?.Owner.LocalScale = new(new Vector2(Math.Min(1, digitsThatFit / text.Text.Length)), 1);
    }
}
