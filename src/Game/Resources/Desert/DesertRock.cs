/*
 * Holds the data of one rock shape and builds its scene object: picture, halo, tap areas, stone
 * sources and burst. Build hands StGeneratorRock the same sprites and particle system that it puts
 * into the tree, so the rock's logic works on what is shown. Cracks and the dust of a stroke are
 * templates of their own, from which copies are made when needed.
 */
using Quillfen.Tallyvale.Core.UI;
using static Quillfen.Tallyvale.Scenes.DesertScene;

namespace Quillfen.Tallyvale.Scenes;

/// <summary>One shape of rock, as the desert's table has it, and what it looks like from the first crack to the burst.</summary>
/// <param name="Picture">Its name.</param>
/// <param name="Pieces">The direction in which each piece flies, in degrees.</param>
/// <param name="Outline">Corners of the shape for taps, as x and y.</param>
sealed record DesertRock(string Picture, float[] Pieces, float[][] Outline)
{
    static readonly ParticleSettings dust = new()
    {
        Pictures = [$"{Art}dust-2", $"{Art}dust-3"],
        Burst = 1,
        Direction = new(40, 140),
        Speed = new(1, 1.8f),
        Lifetime = new(0.35f, 0.5f),
        SizeOverLife = new((0, 0.4f), (1, 0.9f)),
    };

    /// <summary>
    /// Shared by two effects: a stroke throws 3 chips, and the burst in Build raises that to 6.
    /// </summary>
    static readonly ParticleSettings chips = new()
    {
        Pictures = [$"{Art}chip-1", $"{Art}chip-2", $"{Art}chip-3"],
        Burst = 3,
        Direction = new(35, 145),
        Speed = new(3, 5.5f),
        Gravity = 14,
        Size = new(0.6f, 0.9f),
        Spin = new(-300, 300),
        Lifetime = new(0.45f, 0.65f),
    };

    /// <summary>
    /// Takes its speed from dust, so a change there reaches the burst as well. It must stay below
    /// dust, because static fields are set in the order of the text and dust would still be null.
    /// </summary>
    static readonly ParticleSettings cloud = dust with
    {
        Pictures = [$"{Art}dust-1", $"{Art}dust-2"],
        Burst = 5,
        Reach = new(0.9f, 0.4f),
        Direction = new(0, 180),
        Lifetime = new(0.5f, 0.7f),
        SizeOverLife = new((0, 0.6f), (1, 1)),
    };

    static readonly Template stroke = new("Stroke", static _ => new("Stroke")
    {
        new ParticleSystem(dust),
        new SceneObject("Chips", z: -0.01f) { new ParticleSystem(chips) },
    });

    /// <summary>
    /// The number becomes part of the picture's name, so each number that is asked for needs a
    /// picture.
    /// </summary>
    public static Template Crack(int shape) => new($"crack-{shape}", _ => new("Crack") { new Sprite($"{Art}crack-{shape}"), new StFissure() });

    /// <summary>
    /// Each call makes new objects, so rocks of one shape share the settings but no state.
    /// </summary>
    public SceneObject Build()
    {
        Sprite rock = new(Art + Picture), halo = new($"{Art}{Picture}-halo"), shape = new($"{Art}{Picture}#rock");
        // Does not start when the rock appears. The rock's logic gets it below and can play it.
        var burst = new ParticleSystem(cloud) { PlayOnEnable = false };
        return new(Picture)
        {
            new StGeneratorRock
            {
                // The half width is the furthest corner from the middle on either side: corners at
                // x -1.4 and 1.1 give 1.4. An outline without corners makes Max throw. Further
                // down, the collider's centre of -0.7 cancels the 0.7 of Source, so that the
                // outline keeps the coordinates of the rock.
                rock = rock, halo = halo, shape = shape, burst = burst, m_ParticleSystem = stroke,
                halfWidth = Outline.Max(static corner => Math.Abs(corner[0])),
            },
            rock,
            new Animator(new Clip(loops: true).Alpha("Halo", (0, 0.4f), (1.3f, 0.9f), (2.6f, 0.4f))),
            new SceneObject("Halo", z: 0.005f) { halo },
            new SceneObject("Shape", active: false) { shape },
            new SceneObject("Opened")
            {
                new ButClickOnMe(),
                new SceneObject("Source", y: 0.7f)
                {
                    new GeneratorSource(),
                    new ButClickOnMe { isFree = true },
                    new PolygonCollider([.. Outline.Select(static corner => new Vector2(corner[0], corner[1]))]) { Centre = new(0, -0.7f, 0) },
                },
                new SceneObject("LeftSource", -0.55f, 0.6f) { new GeneratorSource() },
                new SceneObject("RightSource", 0.55f, 0.6f) { new GeneratorSource() },
            },
            new SceneObject("Burst", y: 0.7f, z: -1)
            {
                burst,
                new SceneObject("Chips", z: -0.02f) { new ParticleSystem(chips with { Burst = 6 }) { PlayOnEnable = false } },
                Pieces.Select(Piece),
            },
        };
    }

    /// <summary>
    /// The -0.7 cancels the height of Burst, so each piece starts from the rock's own origin.
    /// Picture names count from 1, so index 0 uses piece-1.
    /// </summary>
    SceneObject Piece(float direction, int index) => new($"Piece {index + 1}", y: -0.7f, z: -0.01f)
    {
        new ParticleSystem(new()
        {
            Pictures = [$"{Art}{Picture}-pieces#piece-{index + 1}"],
            Burst = 1, Direction = direction, Speed = new(2.5f, 3.5f), Gravity = 5, Spin = new(-40, 40), Lifetime = 0.5f,
        }) { PlayOnEnable = false },
    };
}
