using Quillfen.Tallyvale.Scenes;

namespace Quillfen.Tallyvale;

/// <summary>Gold, and the loose rocks behind which it lies.</summary>
public sealed class GoldModel() : GoldenModel(Model.Gold)
{
    /// <summary>Width and height of the rocks, without their shadows.</summary>
    static readonly Vector2[] rockSizes =
        [new(0.96f, 0.8f), new(1.1f, 0.66f), new(0.84f, 0.92f), new(0.94f, 0.78f), new(1.2f, 0.64f), new(0.88f, 0.82f), new(1.02f, 0.88f), new(0.92f, 0.9f)];

    public readonly Template[] m_ADecorRock = FindModelRocks();

    public override Colour GetColorBackground() => new(1, 100 / 255f, 0);
    protected override ItemBase NewItem() => new GoldItem();

    // The shards keep their size while a rock shrinks, so its picture lies on a child.
    static Template[] FindModelRocks() => [.. rockSizes.Select(static (size, i) => new Template($"Rock{i + 1}", _ =>
    {
        var picture = new Sprite($"{MineScene.Art}rock-{i + 1}");
        return new($"Rock{i + 1}") { new GoldDigRock(picture), new SceneObject("Picture") { picture, new CapsuleCollider(size.X, size.Y) } };
    }))];
}
