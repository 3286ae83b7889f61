using System.Globalization;
using Quillfen.Tallyvale.Actions;
using Quillfen.Tallyvale.Core.Animation;
using Quillfen.Tallyvale.Localization.NbrUtil;
using Quillfen.Tallyvale.Utilities;
using static Quillfen.Tallyvale.Actions.Script;

namespace Quillfen.Tallyvale;

/// <summary>Shows how much of one resource the child owns, and a pulsing plus while gathered items wait to be counted.</summary>
public sealed partial class BkCounter : Touchable
{
    /// <summary>Size of the number while it has no more digits than fit.</summary>
    public const float DigitSize = 0.58f;

    const float DigitsThatFit = 3, DigitsWithRim = 4, IconScale = 1.1f, LongestPayDelay = 0.2f;

    /// <summary>However high a price, no more items than these fly to pay it.</summary>
    const int MostFlyingItems = 9;

    Colour textColour = Colour.White;

    public readonly Logic m_Logic = new();

    /// <summary>What a save counts on top: a price for which the dealer has given nothing yet, and goods that still lie at the stall.</summary>
    public readonly Logic owed = new();

    public ModelBase? m_Model;
    public bool m_IsVisible;
    public double m_LastClosingTime = -1, m_LastModificationTime;

    public TextMesh? m_NumTextMesh;
    public Sprite? m_NumUnknowImg, m_BackgroundON, m_BackgroundOFF;
    public SceneObject? m_IconDir, m_GOIcon;
    public Animator? m_FeedbackAnimator;
    public BoxCollider? touchBox;

    /// <summary>Its room in the column: it takes no taps from its neighbours.</summary>
    public float slotHeight = 1.2f;

    double m_BlinkStartTime = -2, m_BlinkEndTime = -1, m_BounceStartTime = -2, m_BounceEndTime = -1;

    protected override bool IgnoresPans => true;

    protected override void OnStarted() => PostLoad();

    public override void ManualUpdate()
    {
        if (!m_IsVisible || ScTreasure.Inst is { m_GameIsStarted: false })
            return;
        var knowsBasket = BkBasket.Inst is { m_WasOpenOnce: true };
        Pulse(wholeCard: !knowsBasket);
        if (knowsBasket)
            Bounce();
        StayWhole();
    }

    public override void OnTouchUp()
    {
        base.OnTouchUp();
        if (BkBasket.Inst?.IsOpenOrAskedToOpen() == true || Transition.IsPlayingCloudsTransition)
            return;
        if (GetTotalUnknown() > 0)
            CountGatheredItems();
        else
            SpeakNumber();
    }

    public void SetModel(ModelBase model)
    {
        if (model.m_ModelName == Model.Apple)
            TutoManager.Instance?.m_TutoClicPosition_OpenCountingPanel?.SetTarget(Owner);
        m_Model = model;
        SetTextColor(model.GetColor());
        m_NumUnknowImg?.Picture = model.GetSpritePlus();
        m_NumUnknowImg?.Colour = model.GetColor();
        m_GOIcon = model.CreateIcon(0);
        m_GOIcon.SetParent(m_IconDir, Keep.LocalPlace);
        m_GOIcon.LocalScale *= IconScale;
    }

    /// <summary>Shows what the logic holds, after it was restored.</summary>
    public void PostLoad()
    {
        SetVisible(m_IsVisible);
        WriteNumber();
        m_NumUnknowImg?.Owner.Active = GetTotalUnknown() > 0;
    }

    public int GetNb() => m_Logic.GetNb();
    public int GetTotalUnknown() => m_Logic.GetTotalUnknown();
    public int GetNbUnknownInColumn(int column) => m_Logic.GetNbUnknownInColumn(column);
    public int[] GetNbUnknownPerColumn() => m_Logic.GetNbUnknownPerColumn();

    public void SetNb(int number)
    {
        m_Logic.SetNb(number);
        WriteNumber();
        m_LastModificationTime = Clock.Time;
    }

    /// <summary>Every sum and every purchase ends here.</summary>
    public void AddNb(int number)
    {
        if (GetNb() + number < 0)
            Log.Warning($"{-number} were taken from {Owner.Name}, which held only {GetNb()}.");
        SetNb(GetNb() + number);
        ScTreasure.Inst?.SaveSoon();
    }

    public void AddNbUnknown(int count, int column)
    {
        m_Logic.AddNbUnknown(count, column);
        m_LastModificationTime = Clock.Time;
        ScTreasure.Inst?.SaveSoon();
    }

    public void ClearNbUnknown()
    {
        m_Logic.ClearNbUnknown();
        m_LastModificationTime = Clock.Time;
    }

    public void BasketIsClosing() => m_LastClosingTime = Clock.Time;
    public bool HasBeenModifiedSinceCloseBasket() => m_LastClosingTime < m_LastModificationTime;

    public void SetVisible(bool visible)
    {
        if (m_NumTextMesh == null)
        {
            BugFix.Report($"m_NumTextMesh is null. Counter model name: {m_Model?.m_ModelName}");
            return;
        }
        m_IsVisible = m_NumTextMesh.Enabled = visible;
        m_NumUnknowImg?.Enabled = visible;
        m_BackgroundON?.Enabled = visible;
        m_BackgroundOFF?.Enabled = visible;
        m_GOIcon?.Active = visible;
        touchBox?.Enabled = visible;
    }

    public void SetSelectedCounter(bool selected)
    {
        m_BackgroundON?.Owner.Active = selected;
        m_BackgroundOFF?.Owner.Active = !selected;
    }

    public void SetBackgroundColor(Colour colour)
    {
        m_BackgroundON?.Colour = colour;
        m_BackgroundOFF?.Colour = colour;
    }

    public void SetTextColor(Colour colour) => m_NumTextMesh?.Colour = textColour = colour;

    /// <summary>The plus pulses five times in this span, and keeps that pace afterwards.</summary>
    public void StartBlinking(float seconds) => (m_BlinkStartTime, m_BlinkEndTime) = (Clock.Time, Clock.Time + seconds);

    public void StartBouncing(float seconds) => (m_BounceStartTime, m_BounceEndTime) = (Clock.Time, Clock.Time + seconds);
    public bool IsBlinking() => Clock.Time < m_BlinkEndTime;
    public bool IsBouncing() => Clock.Time < m_BounceEndTime;

    /// <summary>Some items that fly from here to whoever is paid. It is only a show: the caller runs it, and lowers the number.</summary>
    public ActionParallel CreateActionPay(int count, SceneObject destination) => Together(Enumerable.Range(0, Math.Clamp(count, 0, MostFlyingItems)).Select(_ =>
        InTurn(Pause(Chance.Between(0, LongestPayDelay)), new ActionComeFromCounter(destination, m_Model!.m_ModelName))));

    void CountGatheredItems()
    {
        var basket = BkBasket.Inst!;
        basket.AskToOpen();
        basket.SetCurrentModel(m_Model!.m_ModelName);
        basket.OpenForAddition(BasketProgression.ComputeBasketVisuMode(), BkBasket.GuideMode.FullyGuided, onClose: null);
    }

    void SpeakNumber()
    {
        if (ProfileContextManager.Instance?.TappedNumber.Say(GetNb()) == true)
            m_FeedbackAnimator?.SetTrigger("DoFeedback");
    }

    void WriteNumber()
    {
        if (m_NumTextMesh == null)
            return;
        m_NumTextMesh.Text = GetNb().ToString(CultureInfo.InvariantCulture);
        NumberText.Resize(m_NumTextMesh, DigitSize * Math.Min(1, DigitsThatFit / m_NumTextMesh.Text.Length));
        m_NumTextMesh.Colour = textColour;
        // In digits so small a rim would fill the loops of 8 and 9.
        if (m_NumTextMesh.Text.Length > DigitsWithRim)
            (m_NumTextMesh.Colour, m_NumTextMesh.OutlineWidth) = (Colour.Mix(textColour, NumberText.Ink, 0.5f), 0);
    }

    /// <summary>Until the child has found the basket, the whole card pulses against the plus.</summary>
    void Pulse(bool wholeCard)
    {
        if (m_NumUnknowImg?.Owner is not { Parent: { } card } plus)
            return;
        var shown = plus.Active = GetTotalUnknown() > 0
            && ScTreasure.Inst?.m_CurrentStage?.ShowUnknownInCounter() != false
            && BkBasket.Inst is not { m_IsOpen: true };
        var progress = (Clock.Time - m_BlinkStartTime) / (m_BlinkEndTime - m_BlinkStartTime);
        var size = shown ? 0.55f + 0.125f * ((float)Math.Sin(10 * Math.PI * progress) + 2) : 1;
        plus.LocalScale = Flat(size);
        card.LocalScale = Flat(wholeCard ? (4 - size) / 3 : 1);

        Vector2 reach = new(shown ? 1.8f : 1.4f, slotHeight);
        if (touchBox != null && touchBox.Size != reach)
            (touchBox.Size, touchBox.Centre) = (reach, new(shown ? 0.3f : 0, 0, 0));
    }

    void Bounce()
    {
        var progress = IsBouncing() ? (float)((Clock.Time - m_BounceStartTime) / (m_BounceEndTime - m_BounceStartTime)) : 0;
        Owner.LocalScale = Flat(1 + 2 * progress * (1 - progress));
    }

    /// <summary>A card that swells at the edge of the screen grows inwards.</summary>
    void StayWhole()
    {
        if (m_IconDir?.Parent is not { } card)
            return;
        var (view, reach) = (Camera.Main.View, CounterTemplate.HalfWidth * card.Scale.X);
        var home = Owner.ToWorld(new(CounterTemplate.CardOffset, 0, 0));
        card.Position = home with { X = Math.Clamp(home.X, view.Min.X + reach, view.Max.X - reach) };
    }

    static Vector3 Flat(float scale) => new(scale, scale, 1);
}
