namespace Quillfen.Tallyvale;

// What is special about a subtraction: the boxes that bring the price, and the payment that circles on the minus sign.
public sealed partial class BkBasket
{
    /// <summary>Where the cost boxes come from and go to: beyond the left edge of the widest screen.</summary>
    public static readonly Vector3 m_SubstractionBullStartingPos = new(-12, 0, 0.05f);

    const float CostBoxSide = 3.18f, PaymentRadius = 0.4f;

    /// <summary>The tag that brings the price from the dealer.</summary>
    public required SceneObject m_Bubble;

    /// <summary>The deal that is being paid; none in an addition.</summary>
    public MarketDeal? m_DealSubstraction;

    /// <summary>One for each column, in the place of its second tray.</summary>
    public readonly List<SceneObject> m_ACaisseSubstract = [];

    /// <summary>The price has been covered, and the dealer knows.</summary>
    public bool m_HasDoneActionDeal;

    float itemsElapsed;

    public SceneObject MinusBar => m_SignNegSubstract.Child("Minus");

    public BkTray CostTray(int column) => m_Level.m_TrayMgr[column, 1];

    public Vector3 CostBoxPlace(int column) => CostTray(column).LocalCentre with { Z = m_SubstractionBullStartingPos.Z };

    /// <summary>Puts one more item on the minus sign, from where it will fly to the dealer.</summary>
    public void AddToPayment(MarketDeal deal, int column)
    {
        var item = CreateItem(default, column, ItemBase.ModelType.Positiv);
        item.Owner.SetParent(m_SignNegSubstract, Keep.LocalPlace);
        ScaleItem(item, 0.65f);
        deal.m_SubstractedItems.Add(item);
        MinusBar.Active = false;
    }

    /// <summary>A sum done with cards covers no item. The child sees its price go to the dealer all the same.</summary>
    void MakeUpPayment()
    {
        if (m_HasDoneActionDeal || m_DealSubstraction is not { dealManager: not null, m_SubstractedItems: [] } deal)
            return;
        for (var column = 0; column < GetNbCollumn(); column++)
            for (var i = 0; i < BkMathFunc.GetDigit(deal.m_Cost, column); i++)
                AddToPayment(deal, column);
    }

    void ClearPayment()
    {
        foreach (var item in m_SignNegSubstract.GetAllBelow<ItemBase>(includeInactive: true))
            item.Destroy();
        m_DealSubstraction?.m_SubstractedItems.Clear();
        m_ACaisseSubstract.Clear();
        (MinusBar.Active, m_HasDoneActionDeal, itemsElapsed) = (true, false, 0);
    }

    void CreateCostBoxes()
    {
        for (var column = 0; column < GetNbCollumn(); column++)
        {
            m_ACaisseSubstract.Add(new("CostBox") { new Sprite("screens/basket/basket-cost-box") });
            ModelBank.m_CreatedLevelDir!.Add(m_ACaisseSubstract[column]);
            CostTray(column).trayObject.Active = false;
        }
        FitCostBoxes();
    }

    void FitCostBoxes()
    {
        if (m_HasDoneActionDeal) // they have left with the payment
            return;
        for (var column = 0; column < m_ACaisseSubstract.Count; column++)
        {
            var scale = CostTray(column).ExternSide / CostBoxSide;
            (m_ACaisseSubstract[column].LocalPosition, m_ACaisseSubstract[column].LocalScale) = (CostBoxPlace(column), new(scale, scale, 1));
        }
    }

    void CheckDeal()
    {
        if (!m_IsOpen || m_HasDoneActionDeal || m_DealSubstraction is not { } deal || m_Level.m_TrayMgr.CountNbNegativ() > 0)
            return;
        m_HasDoneActionDeal = true;
        deal.dealManager?.DealHasBeenValidated(deal);
        if (deal.m_Cost != 0)
            MActionManager.Add(new ActionBasketDealComplete(this, deal));
    }

    void CirclePayment()
    {
        if (m_DealSubstraction?.m_SubstractedItems is not [var first, ..] payment || first.Owner.Parent != m_SignNegSubstract)
            return;
        itemsElapsed = (itemsElapsed + Clock.Delta) % MathF.Tau;
        for (var i = 0; i < payment.Count; i++)
        {
            var (y, x) = MathF.SinCos(MathF.Tau * i / payment.Count + itemsElapsed);
            payment[i].SetLocalPos(new(PaymentRadius * x, PaymentRadius * y, 0.01f * i));
        }
    }
}
