using Quillfen.Tallyvale.Actions;
using Quillfen.Tallyvale.Core.Animation;
using Quillfen.Tallyvale.Utilities;
using static Quillfen.Tallyvale.Actions.Script;
using static Quillfen.Tallyvale.MarketDeal;
using static Quillfen.Tallyvale.Maths.InterpolateFct;

namespace Quillfen.Tallyvale;

/// <summary>What follows a paid deal once the basket has left: the payment flies to the dealer, who throws the goods for the child to pick up.</summary>
sealed class DealerVisit(BkBasket basket, MarketDeal deal, BkCounter payer)
{
    /// <summary>Seconds from one item of the payment to the next, and for each half of its bow.</summary>
    const float Interval = 0.2f, HalfFlight = 0.4f;

    /// <summary>How far a row of goods reaches towards the customers. A longer one goes on before the stall.</summary>
    const float Reach = 1.6f;

    /// <summary>The goods lie side by side, or as close as the path before the stall asks for.</summary>
    const float PathWidth = 5.4f;

    /// <summary>Diamonds, houses and the casino deliver in their own way.</summary>
    bool GivesGoods => deal.m_Dealer is not (Dealer.Diam or Dealer.Casino or Dealer.House);

    public ActionBase[] Steps()
    {
        ActionBase[] paying = [Do(Pay), Pause((deal.m_SubstractedItems.Count - 1) * Interval + 2 * HalfFlight)];
        ActionBase[] signLeaves = [Glide(basket.m_SignNegSubstract, basket.SignPlace, 0.5f, Equations.Linear), Do(() => basket.MinusBar.Active = true)];
        return GivesGoods
            ? [.. paying, Pause(1), Do(ThrowGoods), .. signLeaves, Pause(0.3f), Do(Report), Pause(0.5f)]
            : [.. paying, .. signLeaves, Do(Report), Pause(0.5f)];
    }

    void Report()
    {
        if (!GivesGoods)
            KeepPrice();
        deal.dealManager!.DealHasBeenValidatedAndClosed(deal);
        ScTreasure.Inst?.SaveSoon();
    }

    /// <summary>From here on a save no longer gives the price back. A stake on a wheel that still turns stays owed.</summary>
    void KeepPrice() => payer.owed.AddNb(-deal.m_Cost);

    void Pay()
    {
        // The guide takes the payment in the cave only; elsewhere nobody would see it arrive.
        var guide = ScTreasure.Inst?.GetStage<DiamondStage>()?.aubergine?.Owner;
        var receiver = !GivesGoods && guide is { IsActiveInScene: true } ? guide : deal.m_DealerCostPosition;
        foreach (var (i, item) in deal.m_SubstractedItems.Index())
        {
            if (!item.isAlive())
                BugFix.Report($"ActionCostToDealerAnimation#StartActionEvent (Diam/House/Casino) Item is not alive for {deal.m_Dealer} {i}");
            else if (receiver == null)
                item.Destroy();
            else
            {
                item.Owner.SetParent(receiver.Parent);
                basket.Run(FlyToDealer(item, receiver.LocalPosition, (i + 1) * Interval));
            }
        }
        deal.m_SubstractedItems.Clear();
    }

    IEnumerator<Wait?> FlyToDealer(ItemBase payment, Vector3 end, float delay)
    {
        var item = payment.Owner;
        var fullSize = ModelBank.GetModel(deal.m_ModelNameCost).GetItemSize(payment.m_Column).X / item.Parent!.Scale.X;
        yield return Wait.For(SoundAfter(delay));
        var start = item.LocalPosition;
        // Over the dealer, but on the side from which it comes.
        var top = start with { X = float.Lerp(end.X, start.X, GivesGoods ? 1 / 3f : 1 / 5f), Y = Math.Max(end.Y, start.Y) + Chance.Between(1, 3) };
        basket.Run(AnimationUtils.Scale(item, item.LocalScale.X, fullSize, HalfFlight)); // on the sign it was too small to be followed
        yield return Wait.For(AnimationUtils.Move(item, start, top, HalfFlight, Equations.SineEaseOut, Equations.CubicEaseOut));
        basket.Run(AnimationUtils.Scale(0.7f * HalfFlight, item, fullSize, fullSize / 3, HalfFlight));
        yield return Wait.For(AnimationUtils.Move(0, item, top, end, HalfFlight, Equations.CubicEaseOut, Equations.CubicEaseIn, destroy: true));
    }

    /// <summary>In the fewest items: 25 comes as two tens and five ones.</summary>
    void ThrowGoods()
    {
        KeepPrice();
        List<int> columns = [];
        for (var column = BkMathFunc.GetColumn(deal.m_Gain); column >= 0; column--)
            columns.AddRange(Enumerable.Repeat(column, BkMathFunc.GetDigit(deal.m_Gain, column)));
        var (pitch, delay) = (Math.Min(LyingRow.Pitch, PathWidth / columns.Count), 0f);
        foreach (var (i, column) in columns.Index())
            Throw(column, Math.Min(Reach, (columns.Count - 1) / 2f * pitch) - (columns.Count - 1 - i) * pitch, delay += Chance.Between(0.1f, 0.3f));
    }

    void Throw(int column, float aside, float delay)
    {
        if (deal is not { m_DealerPosition: { } dealer, m_DealerGainPosition: { } ground, m_DealerCostPosition.Parent: { } stall })
        {
            BkCounterMgr.Of(deal.m_ModelNameGain).AddNbUnknown(1, column);
            return;
        }
        var item = ModelBank.GetModel(deal.m_ModelNameGain).CreateItem(stall, stall.ToLocal(dealer.Position), column, ItemBase.ModelType.Positiv);
        item.LieForTheTaking();
        var flight = basket.Run(FlyToGround(item.Owner, stall.ToLocal(ground.Position) + aside * Vector3.UnitX, delay));
        item.OnTouchUpEvent += ItemGainedClicked;

        void ItemGainedClicked(Touchable _)
        {
            item.OnTouchUpEvent -= ItemGainedClicked;
            flight.Stop();
            item.BeTaken();
        }
    }

    IEnumerator<Wait?> FlyToGround(SceneObject item, Vector3 end, float delay)
    {
        yield return Wait.For(SoundAfter(delay));
        yield return Wait.For(deal.m_Dealer == Dealer.Gold ? GoodsFlight.Drop(item, end, seconds: 1) : GoodsFlight.Toss(item, end)); // gold is too heavy to be tossed
    }

    IEnumerator<Wait?> SoundAfter(float delay) => deal.m_ModelNameCost == Model.Coin
        ? AnimationUtils.PlaySoundDelayed(delay, Sounds.CoinToCounter, 0.8f)
        : AnimationUtils.PlaySoundDelayed(delay, Sounds.MoveToCounter3, 0.6f);
}
