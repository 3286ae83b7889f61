/*
 * Builds a synthetic stress scene of sprites, labels, particle systems and physics bodies, moved
 * by small components nested in the class. Definition pairs the scene's name with Build, which
 * yields the objects one by one, camera first and walls last. None of the motion ends by itself:
 * Roaming circles, Counting rewrites its label each second and Hopping kicks slow balls upward, so
 * the load lasts as long as the scene does.
 */
using System.Globalization;

namespace Quillfen.Tallyvale.Benchmark;

/// <summary>More of everything than any scene of the game has at once.</summary>
static class CrowdedScene
{
    public const string Name = "Crowd";

    const int Sprites = 1000, PicturesInUse = 100, Labels = 50, ChangingLabels = 10, Effects = 100, Bodies = 30;

    static readonly string[] pictureFolders = ["items", "nubos", "screens/controls"];

    static readonly ParticleSettings dust = new()
    {
        Pictures = ["stages/desert/dust-1", "stages/desert/dust-2", "stages/desert/dust-3"],
        Rate = 10,
        Loops = true,
        Speed = new(0.5f, 1.5f),
        Size = 0.25f,
    };

    public static SceneDefinition Definition { get; } = new(Name, static _ => Build());

    static IEnumerable<SceneObject> Build()
    {
        // Each folder is sorted by ordinal name, so the same content gives the same 100 pictures
        // whatever order the file system lists them in. At least one must be found, because the
        // sprites below index the array modulo its length.
        var pictures = pictureFolders.SelectMany(PicturesIn).Except(["items/looks"]).Take(PicturesInUse).ToArray();
        yield return new("Camera", z: -20) { new Camera { Background = Colour.FromHex("8FD3F4") } };
        for (var i = 0; i < Sprites; i++)
            yield return new($"Thing {i}", scale: 0.4f) { new Sprite(pictures[i % pictures.Length]), new Roaming(Anywhere(z: i % 20)) };
        for (var i = 0; i < Labels; i++)
        {
            var label = new SceneObject($"Label {i}") { new TextMesh($"Label {i}"), new Roaming(Anywhere(z: -1)) };
            if (i < ChangingLabels)
                label.Add(new Counting());
            yield return label;
        }
        for (var i = 0; i < Effects; i++)
            yield return new($"Dust {i}") { new ParticleSystem(dust), new Roaming(Anywhere(z: -2)) };
        // Three rows of ten: ball 23 gets x = 3 - 4.5 = -1.5 and, by integer division, y = 2.
        for (var i = 0; i < Bodies; i++)
            yield return new($"Ball {i}", i % 10 - 4.5f, i / 10, -3, scale: 0.5f) { new Sprite("nubos/nubo-1"), new CircleCollider(0.5f), new Body(), new Hopping() };
        foreach (var (x, y, width, height) in new[] { (0, -5, 20, 1), (-9, 0, 1, 40), (9, 0, 1, 40) })
            yield return new("Wall", x, y) { new BoxCollider(width, height) { IsSolid = true } };
    }

    static IEnumerable<string> PicturesIn(string folder) =>
        Directory.GetFiles(Path.Combine(World.Current.Resources.ContentFolder!, "art", folder)).Select(file => $"{folder}/{Path.GetFileNameWithoutExtension(file)}").Order(StringComparer.Ordinal);

    static Vector3 Anywhere(float z) => new(Chance.Between(-8, 8), Chance.Between(-4, 4), z);

    /// <summary>Goes round its place for ever.</summary>
    sealed class Roaming(Vector3 centre) : Component
    {
        readonly float start = Chance.Between(0, MathF.Tau);

        protected override void OnFrame()
        {
            // The remainder is taken in double before the cast, so the angle stays exact however
            // long the clock has run. One turn takes about 6.28 seconds.
            var (y, x) = MathF.SinCos(start + (float)(Clock.Time % Math.Tau));
            Owner.LocalPosition = centre + new Vector3(x, y, 0);
        }
    }

    /// <summary>Shows another number every second.</summary>
    sealed class Counting : Component
    {
        /// <summary>
        /// Differs from second 0, so the first frame already writes a number.
        /// </summary>
        int shown = -1;

        protected override void OnFrame()
        {
            if (shown == (int)Clock.Time)
                return;
            shown = (int)Clock.Time;
            Get<TextMesh>()!.Text = shown.ToString(CultureInfo.InvariantCulture);
        }
    }

    /// <summary>Jumps up again when it has come to rest.</summary>
    sealed class Hopping : Component
    {
        protected override void OnFrame()
        {
            // The limit is on the squared speed, so it means about 0.7. A ball with little
            // sideways speed also meets it at the top of its jump.
            if (Get<Body>() is { } body && body.Velocity.LengthSquared() < 0.5f)
                body.Velocity = new(Chance.Between(-3, 3), Chance.Between(5, 12), 0);
        }
    }
}
