using Quillfen.Tallyvale.Actions;
using Quillfen.Tallyvale.Utilities;
using Vexo.NumberSentenceToSpeech;
using static Quillfen.Tallyvale.Core.ScTreasure;

namespace Quillfen.Tallyvale;

/// <summary>
/// The counting basket: a panel that slides over the stage with a board on which the child adds what it has gathered, or pays a price,
/// column by column. Only the last digit of the result closes it. The counters hang on its edge, which always stays in the picture.
/// </summary>
public sealed partial class BkBasket : Touchable
{
    /// <summary>The operands as things to move, or as digits.</summary>
    public enum VisuMode { ShowElt, ShowCard }

    public enum GuideMode { FullyGuided, HelpCarry, NotGuided }

    const float OpeningSeconds = 0.5f, AskedSeconds = 5;

    public static BkBasket? Inst;

    public readonly ActionManager MActionManager = new();
    public BkLevel m_Level = null!;
    public BkPrefMgr m_PrefMgr = null!;
    public BkCounterMgr m_CounterMgr = null!;

    /// <summary>The resource that is counted; there from the start on.</summary>
    public ModelBase m_CurrentModel = null!;

    public VisuMode m_VisuMode, m_DefaultVisuMode;
    public GuideMode m_GuideMode;
    public bool m_LastOperationWasAddition;

    public bool m_IsOpen, m_IsAskedToOpen, m_IsClosing, m_WasOpenOnce;
    public double m_TimeAskedToOpen, m_LastTimeOpening;

    public required BkButtonVisuMode m_ButtonVisuMode;
    public bool m_ButtonVisuModeIsVisible = true;

    /// <summary>Testers may open the basket while it is blocked.</summary>
    public bool m_Debug_CanOpenBasketIfBlocked;

    internal static INumberSentenceToSpeechPlayer? Voice => ProfileContextManager.Instance?.NumberSentenceToSpeechPlayer;

    static bool IsTester => ScTreasure.Inst is { IsModeEditorOrVexo: true };

    protected override void OnCreated()
    {
        Inst = this;
        (m_Level, m_PrefMgr, m_CounterMgr, m_DrawReco) = (new(this), new(), new(), new(this));
    }

    protected override void OnStarted()
    {
        m_CounterMgr.CreateCounters(CounterFolder, GetSize().X);
        SetCurrentModel(Model.Apple);
        SetVisuMode(m_DefaultVisuMode);
        ShowBackround(false);
        SetTargetPos(open: false);
    }

    public override void ManualUpdate()
    {
        Place();
        if (ScTreasure.Inst is { m_GameIsStarted: false })
            return;
        if (IsTester && IsAsking && World.Input.WasReleased(Key.E))
            ToggleVisuMode();
        if (m_Level.Exists)
            m_Level.Update();
        MActionManager.Update();
        CheckDeal();
        if (IsAsking)
            UpdateAnswers();
        if (IsOpen())
            m_Level.FixedUpdate();
        CirclePayment();
        CountingHint.Update(this);
    }

    protected override void OnLateFrame()
    {
        base.OnLateFrame();
        if (IsAsking && m_VisuMode == VisuMode.ShowCard)
            m_DrawReco.DrawInk();
    }

    protected override void OnDestroyed()
    {
        base.OnDestroyed();
        if (Inst != this)
            return;
        (Inst, BkCounterMgr.Inst, BkLevel.Inst, BkPrefMgr.Inst) = (null, null, null, null);
        BkBasketFunc.Forget();
    }

    /// <summary>Only once it has had the time to slide in.</summary>
    public bool IsOpen() => m_IsOpen && Clock.Time > m_LastTimeOpening + OpeningSeconds;

    /// <summary>While this holds, taps that would open it again or leave the stage are ignored.</summary>
    public bool IsOpenOrAskedToOpen() => m_IsOpen || m_IsAskedToOpen && Clock.Time < m_TimeAskedToOpen + AskedSeconds;

    public void AskToOpen() => (m_IsAskedToOpen, m_TimeAskedToOpen) = (true, Clock.Time);
    public void PostLoad() => (m_IsAskedToOpen, m_IsOpen) = (false, false);

    public bool ManualOpenIsPossible() =>
        MActionManager.GetNbAction() == 0
        && ScTreasure.Inst?.GetCurrentStage() is not (StageChoice.Diamond or StageChoice.Market or (>= StageChoice.Market2 and <= StageChoice.Market5))
        && GetCurrentCounter().GetTotalUnknown() != 0;

    public bool ManualCloseIsPossible() => false;
    public bool IsManualOpeningClosingPossible() => !m_IsOpen && ManualOpenIsPossible();

    public ModelBase GetCurrentModel() => m_CurrentModel;
    public BkCounter GetCurrentCounter() => BkCounterMgr.Of(m_CurrentModel.m_ModelName);
    public bool CurrentIsAddition() => m_LastOperationWasAddition;
    public GuideMode GetGuideMode() => m_GuideMode;
    public VisuMode GetVisuMode() => m_VisuMode;
    public BkLevel GetLevel() => m_Level;
    public int GetNbCollumn() => m_Level.m_TrayMgr.m_NbColumn;

    public void SetCurrentModel(Model model)
    {
        m_CurrentModel = ModelBank.GetModel(model);
        m_CounterMgr.SetSelectedCounter(model);
    }

    public void SetVisuMode(VisuMode mode)
    {
        m_VisuMode = mode;
        if (!m_Level.Exists)
            return;
        m_Level.m_TrayMgr.SetVisuMode(mode);
        m_Level.m_TransfoMgr.SetVisuMode(mode);
    }

    public void ToggleVisuMode()
    {
        m_Level.m_Hand.ReleaseLItem();
        SetVisuMode(m_VisuMode == VisuMode.ShowElt ? VisuMode.ShowCard : VisuMode.ShowElt);
        Fit();
        PrepareOrderOfAnswer();
    }

    /// <summary>An item for the board, at a place of the panel. Only the hand moves it.</summary>
    public ItemBase CreateItem(Vector3 place, int column, ItemBase.ModelType look)
    {
        var item = m_CurrentModel.CreateItem(ModelBank.m_CreatedItemDir, place, column, look);
        item.SetIsInBasket(true);
        item.ActivatePhysic(false);
        item.footprint = item.Owner.Child("Picture").BoundsRender().Size.AsVector2() / item.Owner.Scale.X;
        ScaleItem(item);
        return item;
    }

    /// <summary>Gives an item the size that it has in the hand, or a share of that. In narrow columns items shrink as the chests do.</summary>
    public void ScaleItem(ItemBase item, float share = 1) =>
        item.Owner.LocalScale = m_CurrentModel.GetItemSize(item.m_Column) * new Vector3(new Vector2(share * m_Level.m_TrayMgr.ChestScale), 1);
}
