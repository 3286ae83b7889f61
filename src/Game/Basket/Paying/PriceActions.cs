using Quillfen.Tallyvale.Actions;
using Quillfen.Tallyvale.Localization.NbrUtil;
using Quillfen.Tallyvale.Utilities;
using static Quillfen.Tallyvale.Actions.Script;
using static Quillfen.Tallyvale.Maths.InterpolateFct;

namespace Quillfen.Tallyvale;

/// <summary>The price leaves the dealer's bubble on a tag, and flies to the minus sign as the basket comes in.</summary>
public sealed class ActionBubbleGoToBasket(BkBasket basket, int cost, Vector3 start) : ActionTimed(1.5f)
{
    const float Depth = -15;

    static readonly AnimationCurve size = new((0, 0), (0.25f, 1.4f), (0.75f, 1.4f), (1, 0.8f));

    readonly SceneObject m_GOBubble = basket.m_Bubble;

    public override void StartAction()
    {
        base.StartAction();
        var text = m_GOBubble.GetBelow<TextMesh>(includeInactive: true)!;
        (text.Text, text.Colour) = (FormattableString.Invariant($"-{cost}"), basket.GetCurrentModel().GetColor());
        NumberText.Resize(text, Math.Max(0.2f, 0.6f - 0.08f * Math.Max(0, BkMathFunc.GetNbFigure(cost) - 2)));
        m_GOBubble.Active = true;
        Change();
    }

    public void HideBubble() => m_GOBubble.Active = false;

    protected override void Change()
    {
        var way = basket.m_SignNegSubstract.Position - start;
        m_GOBubble.Position = new(BackEaseIn(Elapsed, start.X, way.X, m_Duration), QuadEaseOut(Elapsed, start.Y, way.Y, m_Duration), Depth);
        m_GOBubble.LocalScale = new(new Vector2(size.Evaluate(GetProgression())), 1);
        // It swings back before it flies, which would take it off the screen beside a dealer at the right edge.
        m_GOBubble.Position -= Math.Max(0, m_GOBubble.BoundsRender().Max.X - Camera.Main.View.Max.X) * Vector3.UnitX;
    }

    protected override void Finish() => HideBubble();
}

/// <summary>The cost boxes slide in with the price. From the moment this is made they wait outside the picture.</summary>
public sealed class ActionBasketShowSubtract : ActionScripted
{
    public const float SlideLength = 0.35f;

    readonly BkBasket basket;
    readonly List<ItemBase> hidden = [];
    readonly List<DesactivateThenActivate> reappearing = [];

    public ActionBasketShowSubtract(BkBasket basket)
    {
        this.basket = basket;
        foreach (var (box, tray) in Boxes)
        {
            box.LocalPosition = BkBasket.m_SubstractionBullStartingPos;
            tray.cardObject?.LocalPosition = box.LocalPosition with { Z = tray.cardObject.LocalPosition.Z };
            hidden.AddRange(tray.itemManager.items);
        }
        foreach (var item in hidden)
        {
            item.m_IsInAnimation = true; // what cannot be seen cannot be covered
            reappearing.Add(new(item.Owner, SlideLength));
        }
    }

    IEnumerable<(SceneObject Box, BkTray Tray)> Boxes =>
        basket.m_DealSubstraction!.m_Cost == 0 ? [] : basket.m_ACaisseSubstract.Select((box, column) => (box, basket.CostTray(column)));

    protected override ActionBase Write() => InTurn(
        Together([.. Boxes.Select(static column => Together(SlideIn(column.Box, column.Tray), SlideIn(column.Tray.cardObject, column.Tray))), .. reappearing]),
        Do(() => hidden.ForEach(static item => item.m_IsInAnimation = false)));

    static ActionMoveObject? SlideIn(SceneObject? thing, BkTray tray) =>
        thing == null ? null : Glide(thing, tray.LocalCentre with { Z = thing.LocalPosition.Z }, SlideLength, Equations.SineEaseIn);
}

/// <summary>The price is covered: the till rings, the boxes leave with what is in them, and it comes back as the payment on the minus sign.</summary>
public sealed class ActionBasketDealComplete(BkBasket basket, MarketDeal deal) : ActionScripted
{
    readonly List<ItemBase> covered = [];

    protected override ActionBase Write()
    {
        foreach (var (column, box) in basket.m_ACaisseSubstract.Index())
            foreach (var item in basket.CostTray(column).itemManager.items.FindAll(static item => item.m_Value == 0))
            {
                basket.CostTray(column).itemManager.RemoveItem(item);
                item.Owner.SetParent(box);
                covered.Add(item);
            }
        return InTurn(
            new ActionPlaySound(Sounds.CashRegister, 0.5f, 0.2f),
            Together(basket.m_ACaisseSubstract.Select(static box =>
                Glide(box, BkBasket.m_SubstractionBullStartingPos, ActionBasketShowSubtract.SlideLength, Equations.SineEaseIn))),
            Do(MakePayment));
    }

    void MakePayment()
    {
        foreach (var pale in covered)
        {
            basket.AddToPayment(deal, pale.m_Column);
            pale.Destroy();
        }
        for (var column = 0; column < basket.GetNbCollumn(); column++)
            basket.CostTray(column).ShowHollow();
    }
}
