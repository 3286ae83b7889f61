using Quillfen.Tallyvale.Core.Animation;
using Quillfen.Tallyvale.Localization.NbrUtil;

namespace Quillfen.Tallyvale;

/// <summary>The eight shapes of bubbles, and where numbers and pictures stand in each.</summary>
public static class BubbleTemplates
{
    const float DigitSize = 0.6f, RibbonDigitSize = 0.46f;

    /// <summary>Bubbles of the map stand on the tip of their pointer; all others have their pivot in the middle.</summary>
    const float MapMiddle = 0.86f;

    /// <summary>The object that makes a scene's bubbles.</summary>
    public static SceneObject Factory()
    {
        var made = new SceneObject("Instance");
        return new("Bubbles")
        {
            new MarketBubbleManager
            {
                m_InstanceDir = made,
                m_GOBubbleInt = Shape("int", 2, number1: 0),
                m_GOBubbleIcon = Shape("icon", 1.4f, icon1: 0),
                m_GOBubbleIntIcon = Shape("int-icon", 2.84f, number1: -0.44f, icon1: 0.66f),
                m_GOBubbleIntIconIcon = Shape("int-icon-icon", 4.12f, number1: -1.1f, icon1: 0.02f, icon2: 1.42f),
                m_GOBubbleIntIconIntIcon = Shape("int-icon-int-icon", 5.48f, number1: -1.78f, icon1: -0.66f, number2: 0.96f, icon2: 2.14f),
                m_GOIconIcon = Shape("icon-icon", 2.28f, icon1: -0.47f, icon2: 0.47f, y: MapMiddle),
                m_GOBubbleMapDiamond = Shape("map-diamond", 3.96f, number1: -1.04f, icon1: 0.06f, icon2: 1.31f, y: MapMiddle),
                m_GOBubbleMap = new("BubbleMap", static _ => MapPlace()),
            },
            made,
        };
    }

    static Template Shape(string name, float width, float? number1 = null, float? icon1 = null, float? number2 = null, float? icon2 = null, float y = 0) =>
        new(name, _ =>
        {
            var frame = $"map/bubble-{name}";
            var bubble = new MarketBubble
            {
                m_TextBull = new("Frame") { new Sprite(frame) },
                m_TextNullWithoutLink = new("PlainFrame", active: false) { new Sprite($"{frame}-plain") },
                turnedFrame = $"{frame}-right",
                m_TextNum1 = Number(number1, y, DigitSize),
                m_TextNum2 = Number(number2, y, DigitSize),
                m_Icon1 = Placeholder(icon1, y),
                m_Icon2 = Placeholder(icon2, y),
            };
            return Assemble(bubble, Box.Around(new(0, y), new(width, 1.3f)), bubble.m_TextBull, bubble.m_TextNullWithoutLink);
        });

    static SceneObject MapPlace()
    {
        var bubble = new MapBubble
        {
            bubbleZero = new Sprite("map/bubble-map-zero"),
            bubbleUnit = new Sprite("map/bubble-map-unit"),
            bubbleTen = new Sprite("map/bubble-map-ten"),
            bubbleHundred = new Sprite("map/bubble-map-hundred"),
            m_TextNum1 = Number(0, 0.59f, RibbonDigitSize),
            m_Icon1 = Placeholder(0, 1.28f),
        };
        return Assemble(bubble, Box.Around(new(0, 1.08f), new(1.5f, 1.65f)),
            new("BubbleZero") { bubble.bubbleZero }, new("BubbleUnit") { bubble.bubbleUnit },
            new("BubbleTen") { bubble.bubbleTen }, new("BubbleHundred") { bubble.bubbleHundred });
    }

    // The root stays at home and takes the taps; what is seen floats and squashes below it.
    static SceneObject Assemble(MarketBubble bubble, Box touch, params SceneObject[] frames) => new("PriceBubble")
    {
        bubble,
        new PolygonCollider(touch.Min, new(touch.Max.X, touch.Min.Y), touch.Max, new(touch.Min.X, touch.Max.Y)),
        new SceneObject("Bubble")
        {
            new Levitator { amplitude = 0.07f, speed = 3 },
            new Animator(
                new AnimatorState("Still", new Clip(), StateChange.On("DoClic", "Squash")),
                new AnimatorState("Squash", Squash(), StateChange.AtEnd("Still"))),
            frames,
            new[] { bubble.m_TextNum1?.Owner, bubble.m_TextNum2?.Owner, bubble.m_Icon1, bubble.m_Icon2 }.OfType<SceneObject>(),
        },
    };

    static TextMesh? Number(float? x, float y, float size) => x == null ? null : NumberText.Build("Number", x.Value, y, size).Get<TextMesh>();

    static SceneObject? Placeholder(float? x, float y) => x == null ? null : new("Icon", x.Value, y, -0.02f, scale: 0.82f);

    static Clip Squash() => new Clip().Scale("", (0, Vector3.One), (0.08f, new(1.12f, 0.86f, 1)), (0.2f, new(0.95f, 1.08f, 1)), (0.32f, Vector3.One));
}
