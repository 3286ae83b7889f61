/*
 * Assembles the basket's object tree in code. Build first makes the BkBasket with the parts in its
 * fields, then hangs those same parts under one root, so a part must appear in both places to be
 * both driven and shown. Signs, arrow, bubble and the pieces of the mode button start inactive
 * until other code switches them on.
 */
using Quillfen.Tallyvale.Core.Animation;
using Quillfen.Tallyvale.Localization.NbrUtil;

namespace Quillfen.Tallyvale.Scenes;

/// <summary>The counting basket, which hangs on the main camera and carries the counters.</summary>
public static class BasketScene
{
    const string Art = "screens/basket/basket-";

    // The board lies between 0 and -4.
    const float PanelDepth = 0.5f, SignDepth = -2.5f, ArrowDepth = -0.5f;

    public static SceneObject Build()
    {
        // Kept in a local because it is needed twice: as a child of Created it is hidden along
        // with the board, and CardManager puts the cards made for the basket in it.
        var cards = new SceneObject("Card");
        // m_Curve reaches 1.02 at 0.7 before it ends at 1, which carries the panel a little past
        // its place and back. Both signs need the same depth, as SignPlace takes Z from the plus
        // sign alone.
        var basket = new BkBasket
        {
            m_Background = new("Background", z: PanelDepth) { new StretchedSprite(Art + "panel", Vector2.One, new(80, 70, 90, 70)), new BoxCollider() },
            CounterFolder = new("Instance"),
            Created = new("Created") { new SceneObject("Level"), new SceneObject("Item"), cards },
            m_SignPlus = Sign("Plus", "sign-plus"),
            m_SignNegSubstract = Sign("Minus", "sign-minus"),
            m_ArrowToCarrySubstract = new("Arrow", y: 3.1f, z: ArrowDepth, active: false)
            {
                new SceneObject("Picture") { new Sprite(Art + "borrow-arrow"), new Levitator { amplitude = 0.08f, speed = 7 } },
            },
            m_Bubble = new("Bubble", active: false) { new Sprite(Art + "cost-tag"), NumberText.Build("Number", 0.14f, 0, 0.6f) },
            m_ButtonVisuMode = ModeButton(),
            m_Curve = new((0, 0), (0.7f, 1.02f), (1, 1)),
            m_CurveSimple = new((0, 0), (1, 1)),
        };
        var looseCards = new SceneObject("Cards");
        return new("Basket")
        {
            basket,
            new CardManager { m_InstanceDir = looseCards, m_InstanceBasketDir = cards },
            basket.m_Background,
            basket.CounterFolder,
            basket.Created,
            looseCards,
            basket.m_SignPlus,
            basket.m_SignNegSubstract,
            basket.m_ArrowToCarrySubstract,
            basket.m_Bubble,
            basket.m_ButtonVisuMode.Owner,
        };
    }

    public static void DefineTemplates(Resources resources)
    {
        CounterTemplate.Define(resources);
        BoardTemplates.Define(resources);
    }

    // The payment circles before the plate.
    static SceneObject Sign(string name, string picture) => new($"Sign{name}", z: SignDepth, active: false)
    {
        new SceneObject("Plate", z: 1) { new Sprite(Art + "sign-plate") },
        new SceneObject(name, z: 0.9f) { new Sprite(Art + picture) },
    };

    static BkButtonVisuMode ModeButton()
    {
        var button = new BkButtonVisuMode
        {
            m_Fond = new("Fond", active: false) { new Sprite(Art + "mode-button"), new CircleCollider(0.6f) },
            m_IconResource = new("IconResource", -0.17f, 0.15f, -0.01f, active: false, scale: 0.34f) { new Sprite("items/apple-1") },
            m_Letter = new("Letter", 0.17f, -0.17f, -0.01f, active: false, scale: 0.14f) { NbrTexMgr.GetSprite(3) },
        };
        // Building this object gives the button its Owner, which Build and the basket's Fit use.
        // Fit replaces only X, so the Y and Z set here remain.
        _ = new SceneObject("ButtonSwitchMode", y: -4, z: -0.1f) { button, button.m_Fond, button.m_IconResource, button.m_Letter };
        return button;
    }
}
