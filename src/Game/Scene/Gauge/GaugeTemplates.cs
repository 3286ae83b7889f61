/*
 * Registers the model of the progress bar under the name JaugePref, which AutoGauge asks for when
 * it has no template of its own. AutoGauge then finds the parts by their object names and moves,
 * stretches and colours them.
 */
namespace Quillfen.Tallyvale.Core.Gauge;

public static class GaugeTemplates
{
    public static void Define(Resources resources) => resources.DefineTemplate("JaugePref", static _ => JaugePref());

    static SceneObject JaugePref()
    {
        var number = new TextMesh { Colour = Colour.FromHex("FF4D4D"), CharacterSize = 0.5f, SortingOrder = 5 };
        // Still plays an empty clip until Gauge.OnTouchUp sets the trigger DoFeedback; the names
        // must match.
        var feedback = new Animator(
            new AnimatorState("Still", new Clip(), StateChange.On("DoFeedback", "Hop")),
            new AnimatorState("Hop", Hop(), StateChange.AtEnd("Still")));
        // If MiniJauge2, 3 or 4 is renamed, AutoGauge.SetPercent returns without drawing. The left
        // cap's -1.465 equals AutoGauge.EmptyX, where the middle part shrinks to nothing.
        return new("JaugePref")
        {
            new BoxCollider(4.8f, 1.5f) { Centre = new(-0.2f, 0, 0) },
            feedback,
            new Gauge { animator = feedback, text = number },
            new SceneObject("MiniJauge1") { new Sprite("stages/gauge-frame") },
            new SceneObject("MiniJauge3") { new Sprite("stages/gauge-fill-middle") { SortingOrder = 1 } },
            new SceneObject("MiniJauge2", x: -1.465f) { new Sprite("stages/gauge-fill-left") { SortingOrder = 2 } },
            new SceneObject("MiniJauge4", x: 1.465f) { new Sprite("stages/gauge-fill-right") { SortingOrder = 3 } },
            new SceneObject("Num", x: -1.98f)
            {
                number,
                new SceneObject("Clock") { new Sprite("stages/gauge-clock") { SortingOrder = 4 } },
            },
        };
    }

    /// <summary>The alarm clock jumps as if it rang.</summary>
    static Clip Hop() => new Clip()
        .Position("Num", (0, new(-1.98f, 0, 0)), (0.12f, new(-1.98f, 0.3f, 0)), (0.24f, new(-1.98f, 0, 0)), (0.32f, new(-1.98f, 0.1f, 0)), (0.4f, new(-1.98f, 0, 0)))
        .Angle("Num", (0, 0), (0.08f, 9), (0.2f, -9), (0.3f, 5), (0.4f, 0));
}
