namespace Quillfen.Tallyvale;

/// <summary>Small movements that never end, so that nothing in the menu stands still like a photograph.</summary>
static class Idle
{
    /// <summary>Leans a little to both sides and breathes, about the feet.</summary>
    public static Animator Swaying(float seconds) => Forever(new Clip(loops: true)
        .Angle("", (0, -2), (seconds / 2, 2), (seconds, -2))
        .Scale("", (0, Vector3.One), (seconds / 4, new(0.985f, 1.025f, 1)), (seconds / 2, Vector3.One), (seconds * 0.75f, new(0.985f, 1.025f, 1)), (seconds, Vector3.One)));

    /// <summary>Trembles softly like a ripe fruit.</summary>
    public static Animator Wobbling(float seconds) => Forever(new Clip(loops: true)
        .Scale("", (0, new(1.015f, 0.985f, 1)), (seconds / 2, new(0.985f, 1.015f, 1)), (seconds, new(1.015f, 0.985f, 1))));

    /// <summary>Tilts slowly, as if it hung in the air.</summary>
    public static Animator Floating(float seconds) => Forever(new Clip(loops: true)
        .Angle("", (0, -0.7f), (seconds / 2, 0.7f), (seconds, -0.7f)));

    /// <summary>Grows once into its place, as a window does.</summary>
    public static Animator PoppingUp() => new(new AnimatorState("Open", new Clip()
        .Scale("", (0, new(0.4f, 0.4f, 1)), (0.16f, new(1.04f, 1.04f, 1)), (0.26f, new(0.99f, 0.99f, 1)), (0.34f, Vector3.One))));

    static Animator Forever(Clip clip) => new(new AnimatorState("Idle", clip));
}
