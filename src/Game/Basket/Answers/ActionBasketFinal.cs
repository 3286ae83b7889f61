using Quillfen.Tallyvale.Actions;
using Quillfen.Tallyvale.Core.Animation;
using static Quillfen.Tallyvale.Actions.Script;
using static Quillfen.Tallyvale.Maths.InterpolateFct;

namespace Quillfen.Tallyvale;

/// <summary>The end of every sum: the digits move together into one number, which is spoken and flies into its counter.</summary>
public static class ActionBasketFinal
{
    const float CardSpacing = 2, FlightLength = 0.5f, HopLength = 0.4f;

    /// <summary>Width of a card with its wooden back, at scale 1.</summary>
    const float CardWidth = 0.84f;

    public static ActionSerie CreateFinalAction(BkBasket basket)
    {
        var counter = basket.GetCurrentCounter();
        var given = basket.m_LTemporaryCard[..basket.GetNbCollumn()].OfType<SceneObject>().ToArray();
        var result = given.Select(static (card, column) => card.Get<Card>()!.m_Value * BkMathFunc.GetValueOfColumn(column)).Sum();
        var cards = given[..BkMathFunc.GetNbFigure(result)]; // 99, not 099
        var spacing = Math.Min(CardSpacing, basket.GetLevel().GetCollumnWidth());
        if (result > 9)
        {
            BkBasket.Voice?.AbortWaitingSentences(); // a quick child's digits would hold it up until the basket has closed
            BkBasketFunc.SayAnswer(result);
        }
        // The result comes to lie over the operands, and must not be read together with them.
        foreach (var other in basket.Created.GetAllBelow<Card>().Where(card => !cards.Contains(card.Owner)))
            foreach (var sprite in other.Owner.GetAllBelow<Sprite>())
                basket.Run(AnimationUtils.Fade(sprite, sprite.Alpha, 0.15f, FlightLength));
        return InTurn(
            Together(cards.Select((card, column) =>
                Fly(card, new(spacing * (cards.Length / 2f - column), card.LocalPosition.Y + 3, -5 + 0.1f * column), spacing / CardWidth))),
            Pause(0.5f),
            Together(cards.Select(card => Fly(card, basket.Owner.ToLocal(counter.Owner.Position) with { Z = -5 }, 0.1f))),
            Do(() =>
            {
                Array.ForEach(cards, static card => card.Destroy());
                basket.Book(counter, result);
                counter.StartBouncing(HopLength);
            }),
            Pause(HopLength),
            Do(() => counter.StartBouncing(HopLength)),
            Pause(HopLength),
            Do(() =>
            {
                TutoManager.Instance?.m_TutoClicListPosition_Counting?.SetUnderstood(true);
                basket.Close();
            }));
    }

    static ActionParallel Fly(SceneObject card, Vector3 to, float scale) => Together(
        Glide(card, to, FlightLength, Equations.QuadEaseInOut),
        new ActionScaleObject(card, Equations.QuadEaseInOut, new(scale, scale, 1), FlightLength));
}
