namespace Quillfen.Tallyvale.Scenes;

/// <summary>The six constellations of stars, as the map and the cave show them: whale, cherries, fir, kite, house and fish.</summary>
static class StarFigures
{
    /// <summary>From the middle of each figure, in the order in which its stars light up.</summary>
    static readonly Vector2[][] places =
    [
        [new(-0.96f, 0.06f)],
        [new(-0.62f, -0.44f), new(0.56f, -0.3f)],
        [new(-0.86f, -0.6f), new(0, 0.8f), new(0.9f, -0.54f)],
        [new(0.02f, 0.84f), new(0.64f, 0.18f), new(0.08f, -0.78f), new(-0.58f, 0.22f)],
        [new(-0.74f, -0.66f), new(-0.8f, 0.12f), new(0.02f, 0.78f), new(0.8f, 0.1f), new(0.74f, -0.66f)],
        [new(-1.32f, -0.04f), new(-0.5f, 0.54f), new(0.44f, 0.08f), new(1.2f, 0.62f), new(1.28f, -0.52f), new(-0.4f, -0.52f)],
    ];

    static readonly ParticleSettings twinkles = new()
    {
        Pictures = ["map/map-star-twinkle"],
        Burst = 7,
        Speed = new(0.7f, 1.4f),
        Size = new(0.5f, 0.9f),
        Spin = new(-120, 120),
        Lifetime = new(0.6f, 0.9f),
    };

    /// <summary>The figure of so many stars, hidden until somebody shows it.</summary>
    public static SceneObject Build(int count, Vector3 place, float scale, float starScale = 1, bool isLit = false)
    {
        var stars = places[count - 1].Select(star => BuildStar(star, starScale)).ToList();
        return new($"Stars{count}", place.X, place.Y, place.Z, active: false, scale)
        {
            new StarConstellation { stars = stars.ConvertAll(static star => star.GetBelow<Star>(includeInactive: true)!), achieved = isLit ? count : 0 },
            new Sprite($"map/map-stars-{count}"),
            stars,
        };
    }

    static SceneObject BuildStar(Vector2 place, float scale)
    {
        var star = new Star { sprite = new("map/map-star") { Alpha = 0 }, particles = new(twinkles) { PlayOnEnable = false } };
        return new("Place", place.X, place.Y, scale: scale) { new Sprite("map/map-star-dark"), new SceneObject("Star") { star, star.sprite, star.particles } };
    }
}
