using Quillfen.Tallyvale.Localization.NbrUtil;

namespace Quillfen.Tallyvale;

/// <summary>The look of every counter: a card with the icon, the number and a plus at its edge.</summary>
public static class CounterTemplate
{
    public const string Path = "Tool/Counter";

    /// <summary>Half the width of the card, and how far a counter reaches to the right with its plus.</summary>
    public const float HalfWidth = 1.1f, Reach = 1.75f;

    /// <summary>The card stands this far to the right of its counter.</summary>
    public const float CardOffset = 0.08f;

    public static void Define(Resources resources) => resources.DefineTemplate(Path, static _ => Build());

    static SceneObject Build()
    {
        var (selected, plain, plus) = (new Sprite("ui/ui-counter-selected"), new Sprite("ui/ui-counter"), new Sprite());
        var number = NumberText.Build("Number", 0.42f, 0, BkCounter.DigitSize);
        var iconDir = new SceneObject("IconDir", -0.56f, -0.02f, -0.02f, scale: 0.58f);
        var touchBox = new BoxCollider();
        var touch = new SceneObject("Touch") { touchBox };
        touch.LocalScale = new(1.55f, 1, 1); // until the box covers the whole card
        var feedback = new Animator(
            new AnimatorState("Still", new Clip(), StateChange.On("DoFeedback", "Speak")),
            new AnimatorState("Speak", Speak(), StateChange.AtEnd("Still")));
        return new("Counter")
        {
            new BkCounter
            {
                m_NumTextMesh = number.Get<TextMesh>(), m_NumUnknowImg = plus, m_IconDir = iconDir,
                m_BackgroundON = selected, m_BackgroundOFF = plain, m_FeedbackAnimator = feedback, touchBox = touchBox,
            },
            touch,
            new SceneObject("Body", x: CardOffset)
            {
                feedback,
                new SceneObject("BackgroundON") { selected },
                new SceneObject("BackgroundOFF") { plain },
                iconDir,
                number,
                new SceneObject("Plus", 1.32f, 0, -0.04f) { plus },
            },
        };
    }

    /// <summary>The number swells and nods while it is spoken.</summary>
    static Clip Speak() => new Clip()
        .Scale("Number", (0, Vector3.One), (0.15f, new(1.35f, 1.35f, 1)), (0.45f, new(1.25f, 1.25f, 1)), (0.65f, Vector3.One))
        .Angle("Number", (0, 0), (0.15f, 7), (0.35f, -6), (0.65f, 0));
}
