using Quillfen.Tallyvale.Actions;
using Quillfen.Tallyvale.Core.UI;
using Quillfen.Tallyvale.Sound;
using static Quillfen.Tallyvale.Actions.Script;
using static Quillfen.Tallyvale.Maths.InterpolateFct;

namespace Quillfen.Tallyvale;

// How a sum is laid out and comes in, and how the panel leaves again.
public sealed partial class BkBasket
{
    /// <summary>Two operands and the chests.</summary>
    const int Lines = 3;

    /// <summary>Gathered items worth this much would crowd their tray: they are laid out digit by digit.</summary>
    const int TooManyLoose = 100;

    public Action? m_CallBackOnClose;

    /// <summary>What the counter held when the board was laid out.</summary>
    readonly BkCounter.Logic laidOut = new();

    ActionBase? opening, m_ActClose;

    /// <summary>Adds what has been gathered of the current resource to what has been counted.</summary>
    public void OpenForAddition(VisuMode visuMode, GuideMode guideMode, Action? onClose)
    {
        TutoManager.Instance?.m_TutoClicPosition_OpenCountingPanel?.SetUnderstood(true);
        laidOut.CopyFrom(GetCurrentCounter().m_Logic);
        var (known, gathered, loose) = (laidOut.GetNb(), laidOut.GetTotalUnknown(), laidOut.GetNbUnknownPerColumn());
        BeginBoard(null, guideMode, onClose, largest: known + gathered);
        m_Level.AddItemInLine(0, known, splitInColumns: true, asDice: true);
        // The items of a damaged save may not make its total, and such a sum could never be finished.
        if (visuMode == VisuMode.ShowElt && gathered < TooManyLoose && loose is [var units and >= 0, var tens and >= 0, ..] && units + 10 * tens == gathered)
            m_Level.AddItemInLine(1, [units, tens], asDice: true);
        else
            m_Level.AddItemInLine(1, gathered, splitInColumns: true, asDice: true);
        EndBoard(goal: known + gathered, visuMode, chestDelay: 0.2f);

        Open_LL(Together(Slide(to: 1, m_Curve), InTurn(Pause(0.2f), Settle())));
    }

    /// <summary>How every dealer asks for his price. The child must hold enough: only a finished sum closes the basket again.</summary>
    public void OpenToPay(MarketDeal deal, Action? onClose = null)
    {
        AskToOpen();
        SetCurrentModel(deal.m_ModelNameCost);
        OpenForSubstraction(BasketProgression.ComputeBasketVisuMode(), GuideMode.FullyGuided, deal, onClose);
    }

    /// <summary>Takes the price of a deal from what has been counted of the current resource.</summary>
    public void OpenForSubstraction(VisuMode visuMode, GuideMode guideMode, MarketDeal deal, Action? onClose)
    {
        laidOut.CopyFrom(GetCurrentCounter().m_Logic);
        var held = laidOut.GetNb();
        BeginBoard(deal, guideMode, onClose, largest: Math.Max(held, deal.m_Cost));
        m_Level.AddItemInLine(0, held, splitInColumns: true, asDice: true);
        m_Level.AddItemInLine(1, -deal.m_Cost, splitInColumns: true, asDice: true);
        EndBoard(goal: held - deal.m_Cost, visuMode, chestDelay: 0.5f);
        CreateCostBoxes();

        var pointer = Camera.Main.ScreenToWorld(World.Input.Primary.Position);
        Open_LL(Together(
            new ActionBubbleGoToBasket(this, deal.m_Cost, pointer),
            InTurn(Pause(1), Together(
                Slide(to: 1, m_CurveSimple),
                InTurn(Pause(0.2f), Settle()),
                InTurn(Pause(0.7f), new ActionBasketShowSubtract(this), Settle())))));
    }

    /// <summary>It keeps the deal and the callback that it finds: another opening may come before it is through.</summary>
    public void Close()
    {
        SoundMgr.PlaySoundOnCam(Sounds.BasketClose, 0.3f);
        (m_IsOpen, m_IsClosing) = (false, true);
        m_ButtonVisuMode.SetVisible(false);
        CloseWritingAreas();
        GetCurrentCounter().BasketIsClosing();
        StopOpening();
        MakeUpPayment();

        var callback = m_CallBackOnClose;
        var dealer = m_DealSubstraction is { dealManager: not null } deal ? new DealerVisit(this, deal, GetCurrentCounter()) : null;
        var slide = Slide(to: 0, m_Curve);
        if (dealer != null)
            slide.m_UpdateValue += () => StayBehind(slide.GetProgression());
        m_ActClose = Together(slide, InTurn(
        [
            Pause(0.4f),
            Do(() => ShowBackround(false)),
            .. dealer?.Steps() ?? [],
            Do(() =>
            {
                m_ActClose = null;
                m_IsClosing = false;
                ButGoToMap.SetVisible(ScTreasure.Inst?.GetCurrentStage() != ScTreasure.StageChoice.Map);
                m_CounterMgr.PopHideAllCounters();
            }),
            Do(() => callback?.Invoke()),
        ]));
        MActionManager.Add(m_ActClose);
    }

    /// <summary>Puts the result in the place of what was laid out. What has been gathered or spent since then stays so.</summary>
    public void Book(BkCounter counter, int result)
    {
        counter.AddNb(result - laidOut.GetNb());
        if (CurrentIsAddition())
        {
            var later = counter.GetNbUnknownPerColumn().Zip(laidOut.GetNbUnknownPerColumn(), static (now, then) => Math.Max(0, now - then)).ToArray();
            counter.ClearNbUnknown();
            foreach (var (column, count) in later.Index())
                counter.AddNbUnknown(count, column);
            ScTreasure.Inst?.UpdateMaxCashEverHeld();
        }
        else if (m_DealSubstraction is { dealManager: not null } deal)
            counter.owed.AddNb(deal.m_Cost);
    }

    /// <summary>The items sway as if the panel had stopped under them, each a little differently. True while one still does.</summary>
    public bool FX_BasketMove(float elapsed, float duration)
    {
        var sways = false;
        foreach (var tray in m_Level.m_TrayMgr.m_LTray)
            for (var i = 0; i < tray.itemManager.CountNbItem(); i++)
            {
                var share = elapsed / (i * 7 % 13 * 0.1f + duration);
                tray.itemManager.GetItem(i).FX_BasketMove(8 * ElasticEaseOut(Math.Min(share, 1), 1, -1, 1));
                sways |= share <= 1;
            }
        return sways;
    }

    void BeginBoard(MarketDeal? deal, GuideMode guideMode, Action? onClose, int largest)
    {
        // First of all, while the old board is still there: whatever that close has promised happens now.
        m_ActClose?.Abort();
        StopOpening();

        (m_DealSubstraction, m_LastOperationWasAddition, m_GuideMode, m_CallBackOnClose) = (deal, deal == null, guideMode, onClose);
        (m_SignPlus.Active, m_SignNegSubstract.Active) = (deal == null, deal != null);
        ClearPayment();
        m_Level.Clear();
        ShowBackround(true);
        m_Level.Create(BkMathFunc.GetNbFigure(Math.Max(0, largest)), Lines);
    }

    void EndBoard(int goal, VisuMode visuMode, float chestDelay)
    {
        m_Level.SetGoalValue(goal);
        m_Level.m_TrayMgr.SetDelayOpening(chestDelay);
        PrepareCards();
        SetVisuMode(visuMode);
        FitSigns();
        PrepareOrderOfAnswer();
    }

    void Open_LL(ActionBase entrance)
    {
        SoundMgr.PlaySoundOnCam(Sounds.BasketOpen, 0.3f);
        (m_IsOpen, m_WasOpenOnce, m_IsAskedToOpen, m_LastTimeOpening) = (true, true, false, Clock.Time);
        ButGoToMap.SetVisible(false);
        TutoManager.Instance?.ResetAllTuto();
        m_ButtonVisuMode.SetVisible(m_VisuMode == VisuMode.ShowCard || m_ButtonVisuModeIsVisible);
        World.Pictures.MakeInAdvance(Owner, LifeToken);
        FX_BasketMove(0, 1);
        MActionManager.Add(opening = entrance);
    }

    void StopOpening()
    {
        if (opening != null)
            MActionManager.Remove(opening);
        opening = null;
        m_Bubble.Active = false;
    }

    ActionDelegate Settle() => new() { DoActionEvent = () => FX_BasketMove((float)(Clock.Time - m_LastTimeOpening), 1.6f) };

    /// <summary>The minus sign with the payment stays in the picture while the panel leaves, and the counters make room for it.</summary>
    void StayBehind(float progress)
    {
        m_SignNegSubstract.LocalPosition = SignPlace + ComputeTargetPos(open: true) - Owner.LocalPosition;
        if (progress > 0.8f && !m_CounterMgr.HasPushCounters())
            m_CounterMgr.PushHideAllCounters();
    }
}
