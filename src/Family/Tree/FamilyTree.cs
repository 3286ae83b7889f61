using static Zumlo.Family.FamilyLook;

namespace Zumlo.Family;

/// <summary>The look of the tree on which every child of a family has a home.</summary>
public static class FamilyTree
{
    public const string Pictures = "family/places/";
    public const float FruitScale = 1.1f;

    static readonly Vector2[] hooks = [new(-4.36f, 3.30f), new(0, 3.52f), new(4.38f, 3.40f), new(-4.24f, 0.02f), new(0.02f, 0.20f), new(4.30f, 0.08f)];

    /// <summary>The tree in its meadow. The forest's layers are shifted so that the lane passes it.</summary>
    public static SceneObject Landscape() => new("Landscape")
    {
        Layer("1-sky", 0.6f),
        Layer("2-hills", 2.4f),
        Layer("3-trees", 3),
        Layer("4-ground", 4.2f),
        new SceneObject("Tree") { new Sprite(Pictures + "family-tree") },
        Layer("5-grass", 6.2f),
    };

    public static SceneObject[] Slots() => [.. hooks.Select(static (hook, i) => Stack().Named($"Slot {i + 1}").At(hook.X, hook.Y))];

    /// <summary>A sign on two ropes, from the top of the screen.</summary>
    public static SceneObject Sign(Caption words) => Stack(
        Rope(-1),
        Rope(1),
        Stack().With(new Panel("family/login/login-sign", 66, air: 0.2f)).Sized(9, 1.46f).At(0, 0).Scaled(0.7f),
        Paragraph(words, 0.44f, Wood).Sized(5.5f, 0.6f).At(0, 0.02f)
    ).Named("Sign").At(0, 4.3f);

    public static string Home(int slot) => $"{Pictures}place-{slot % hooks.Length + 1}";

    /// <summary>For the middle of a home's picture.</summary>
    public static SceneObject NamePlate(Label name)
    {
        var plate = Paragraph(name, 0.42f, Wood).Named("Name").Sized(2.25f, 0.56f).At(0, -1.17f);
        name.Wraps = false;
        return plate;
    }

    /// <summary>A thing whose middle lies so far below its hook, and which swings in a rhythm of its own.</summary>
    public static SceneObject Hanging(SceneObject thing, float below, int slot) => Stack(thing.At(0, -below)).Named("Hook").With(new Swing(slot)).At(0, 0);

    static SceneObject Layer(string picture, float x) => new(picture, x) { new Sprite($"forest/forest-{picture}") };

    static SceneObject Rope(int side) => new("Rope", side * 2.27f, 0.45f, scale: 0.7f) { new Sprite("family/login/login-rope") };

    static SceneObject Scaled(this SceneObject thing, float scale)
    {
        thing.LocalScale = new(scale, scale, 1);
        return thing;
    }

    sealed class Swing(int slot) : Component
    {
        const float Degrees = 2;

        protected override void OnFrame() => Owner.LocalAngles = new(0, 0, Degrees * (float)Math.Sin(Clock.Time * (1.5f + 0.11f * slot) + 2.4f * slot));
    }
}
