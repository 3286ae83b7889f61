namespace Quillfen.Engine;

/// <summary>
/// How an effect of small flying pictures looks. Lengths are in the units of the object that carries it, times in seconds,
/// angles in degrees: 0 flies to the right, 90 upwards.
/// </summary>
public sealed record ParticleSettings
{
    /// <summary>Resource paths; each particle shows one of them by chance.</summary>
    public required IReadOnlyList<string> Pictures { get; init; }

    /// <summary>How many start at once when the effect begins, and again at each new round.</summary>
    public int Burst { get; init; }

    /// <summary>How many start in every second of the duration.</summary>
    public float Rate { get; init; }

    public float Duration { get; init; } = 1;

    /// <summary>Begins again after each duration, until it is stopped.</summary>
    public bool Loops { get; init; }

    /// <summary>Half the size of the box in which particles start.</summary>
    public Vector2 Reach { get; init; }

    public Interval Lifetime { get; init; } = 1;
    public Interval Direction { get; init; } = new(0, 360);
    public Interval Speed { get; init; } = 1;

    /// <summary>1 shows a picture as large as a sprite would.</summary>
    public Interval Size { get; init; } = 1;

    public Interval Angle { get; init; }

    /// <summary>Degrees that a particle turns in a second.</summary>
    public Interval Spin { get; init; }

    /// <summary>How fast particles come to fall, in units per second and second.</summary>
    public float Gravity { get; init; }

    public Colour Colour { get; init; } = Colour.White;

    /// <summary>The colour at the end of a particle's life; null: the same all along.</summary>
    public Colour? EndColour { get; init; }

    /// <summary>Factors over a particle's life, from 0 to 1.</summary>
    public AnimationCurve SizeOverLife { get; init; } = Steady;
    public AnimationCurve AlphaOverLife { get; init; } = FadeOut;

    /// <summary>What flies stays where it is when the object moves on, as a trail does.</summary>
    public bool StaysBehind { get; init; }

    public static readonly AnimationCurve Steady = new((0, 1));
    public static readonly AnimationCurve FadeOut = new((0, 1), (0.6f, 1), (1, 0));
}
