using Quillfen.Tallyvale.Localization.NbrUtil;

namespace Quillfen.Tallyvale;

/// <summary>A tile that shows a number.</summary>
public sealed class Card : Component
{
    public int m_Value;
}

/// <summary>Makes the cards: light ones for what the child has, dark ones for a price.</summary>
public sealed class CardManager : Component
{
    /// <summary>Cards and digits are drawn 3.5 times as large as they are used.</summary>
    const float PictureScale = 100 / NbrDrawLetter.PixelsPerUnit;

    public static CardManager? Inst;

    public readonly Template m_GOCardWhite = Prototype("white"), m_GOCardBlack = Prototype("black");

    /// <summary>The parent of cards outside the basket, and that of those in it.</summary>
    public required SceneObject m_InstanceDir, m_InstanceBasketDir;

    protected override void OnCreated() => Inst = this;

    protected override void OnDestroyed()
    {
        if (Inst == this)
            Inst = null;
    }

    public SceneObject CreateWhiteCard(int number, Colour colour, bool inBasket) => Create(m_GOCardWhite, number, colour, inBasket);
    public SceneObject CreateBlackCard(int number, Colour colour, bool inBasket) => Create(m_GOCardBlack, number, colour, inBasket);

    /// <summary>A borrowed ten stands small at the upper left of its digit, as it does on paper.</summary>
    SceneObject Create(Template prototype, int number, Colour colour, bool inBasket)
    {
        var card = prototype.Copy(inBasket ? m_InstanceBasketDir : m_InstanceDir);
        card.Get<Card>()!.m_Value = number;
        if (number is >= 0 and <= 9)
            Write(number, default, 0.8f);
        else if (number is >= 10 and <= 99)
        {
            Write(number % 10, default, 0.7f);
            Write(number / 10, new(-0.25f, 0.1f), 0.35f);
        }
        else
            Log.Info($"Number impossible in Card : {number}");
        return card;

        void Write(int digit, Vector2 place, float scale)
        {
            var glyph = NbrTexMgr.CreateSprite(digit, colour.R, colour.G, colour.B, colour.A);
            (glyph.LocalPosition, glyph.LocalScale) = (new(place, -0.02f), new(scale * PictureScale));
            card.Child("Face").Add(glyph);
        }
    }

    static Template Prototype(string shade) => new($"Card {shade}", _ => new("Card")
    {
        new Card(),
        new SceneObject("Face")
        {
            new AutoBounce(),
            new SceneObject("fnd_card_pos", z: 0.02f, scale: PictureScale) { new Sprite("screens/basket/basket-card-ground") },
            new SceneObject("Paper", scale: PictureScale) { new Sprite($"screens/basket/basket-card-{shade}") },
        },
    });
}
