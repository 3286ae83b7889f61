using Quillfen.Tallyvale.Core.Gauge;

namespace Quillfen.Tallyvale.Scenes;

/// <summary>A tree that is being planted: its gauge tells how long that still takes.</summary>
sealed class Sapling(SceneObject bed, SceneObject tree, AutoGauge gauge) : Component
{
    const float Duration = 60;

    static readonly string[] pictures = ["planting-sprout-1", "planting-sprout-2", "apple-tree-4-sapling"];

    readonly Sprite sprout = bed.Find("Sprout")!.Get<Sprite>()!;
    float elapsed;

    protected override void OnFrame()
    {
        elapsed += Clock.Delta;
        var share = elapsed / Duration;
        gauge.SetPercent(share);
        gauge.SetTimer(Duration - elapsed);
        if (share < 1)
            sprout.Picture = $"stages/forest/{pictures[(int)(share * pictures.Length)]}";
        else
            (bed.Active, tree.Active, Enabled) = (false, true, false);
    }

    /// <summary>The bed with all that grows, works and tells the time there.</summary>
    public static SceneObject Bed(AutoGauge gauge) => new("Bed")
    {
        Part("planting-back", 0, 0, 0),
        new SceneObject("Sprout", 0, 0.34f, scale: 1.1f) { new Sprite { SortingOrder = 1 } },
        Part("planting-front", 0, 0, 2),
        Part("planting-mole", 2.3f, -0.15f, 3, 0.72f),
        Part("planting-can", 1.5f, 1.55f, 4, 0.85f),
        new SceneObject("Gauge", 0.2f, 3, -0.1f, scale: 0.62f) { gauge },
    };

    static SceneObject Part(string picture, float x, float y, int order, float scale = 1) => new(picture, x, y, scale: scale)
    {
        new Sprite($"stages/forest/{picture}") { SortingOrder = order },
    };
}
