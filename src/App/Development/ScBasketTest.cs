/*
 * Runs the basket without the rest of the game. The definition builds the basket, the launcher's
 * form and the two components that refer to it. SetBasketLauncher ties OpenBasket to the
 * launcher's event; OpenBasket then checks the sum, fills the counter, opens the basket and hides
 * the form. The launcher's BasketIsClosing is passed along as the callback.
 */
using Quillfen.Tallyvale.Scenes;

namespace Quillfen.Tallyvale;

/// <summary>The basket alone: opens it with apples for whatever sum the launcher is given.</summary>
public sealed class ScBasketTest : Component
{
    /// <summary>No item is worth more than ten thousand.</summary>
    const int Largest = 99_999;

    public static ScBasketTest? Inst;

    public BasketLauncher? m_BasketLauncher;

    public static SceneDefinition Definition { get; } = GameScenes.WithProfile(new("Basket", static _ =>
    {
        var launcher = BasketLauncher.Build();
        return
        [
            GameScreen.MainCamera(BasketScene.Build()),
            BubbleTemplates.Factory(),
            new("ScBasketTest") { new ScBasketTest(), new BasketViewMgr { m_BasketLauncher = launcher.Get<BasketLauncher>()! }, launcher },
        ];
    }));

    protected override void OnCreated()
    {
        Inst = this;
        ModelBank.Create();
    }

    protected override void OnDestroyed() => Inst = null;

    /// <summary>
    /// Must have run before OpenBasket, which relies on the field. Each call adds a handler, so
    /// hand a launcher over once.
    /// </summary>
    public void SetBasketLauncher(BasketLauncher launcher)
    {
        m_BasketLauncher = launcher;
        launcher.OnOpenBasket += OpenBasket;
    }

    /// <summary>
    /// A sum that is refused returns before anything changes, and the form stays open.
    /// </summary>
    public void OpenBasket(int firstNumber, int secondNumber, bool isAddition, bool showNumber, BkBasket.GuideMode guideMode)
    {
        // The long factor makes the whole sum long, so two huge inputs cannot wrap round to a
        // small or negative result.
        var result = firstNumber + (isAddition ? 1L : -1L) * secondNumber;
        // Refuses negative numbers, 5 - 7 for its result of -2, and 99,999 + 1 for exceeding the
        // largest. The second number of an addition needs no check of its own, as it cannot exceed
        // the result.
        if (Math.Min(firstNumber, secondNumber) < 0 || result < 0 || Math.Max(firstNumber, result) > Largest)
            return;
        var (basket, counter, launcher) = (BkBasket.Inst!, BkCounterMgr.Of(Model.Apple), m_BasketLauncher!);
        var visuMode = showNumber ? BkBasket.VisuMode.ShowCard : BkBasket.VisuMode.ShowElt;
        basket.AskToOpen();
        basket.SetCurrentModel(Model.Apple);
        basket.m_CounterMgr.SetCounterVisible(Model.Apple, true);
        counter.SetNb(firstNumber);
        if (isAddition)
        {
            // The second number is added digit by digit, each to its own column: 305 takes three
            // calls, one of them with 0. A subtraction instead passes its second number whole, as
            // the cost.
            for (var column = 0; column < BkMathFunc.GetNbFigure(secondNumber); column++)
                counter.AddNbUnknown(BkMathFunc.GetDigit(secondNumber, column), column);
            basket.OpenForAddition(visuMode, guideMode, launcher.BasketIsClosing);
        }
        else
            basket.OpenForSubstraction(visuMode, guideMode, new() { m_Cost = secondNumber, m_ModelNameCost = Model.Apple }, launcher.BasketIsClosing);
        launcher.ShowPanel(false);
    }
}

/// <summary>Leads to the form of the basket's own scene.</summary>
public sealed class BasketViewMgr : Component
{
    public static BasketViewMgr? Inst;

    public required BasketLauncher m_BasketLauncher;

    protected override void OnCreated() => Inst = this;

    protected override void OnDestroyed() => Inst = null;
}
