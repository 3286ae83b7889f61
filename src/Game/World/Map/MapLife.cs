using Quillfen.Tallyvale.Core.Animation;
using static Quillfen.Tallyvale.Scenes.MapScene;

namespace Quillfen.Tallyvale.Scenes;

/// <summary>What sails, swims and flies around the island. None of it can be touched.</summary>
static class MapLife
{
    public static SceneObject Build() => new("Life")
    {
        Turning("windmill-sails", new(1.38f, 3.27f), SeaLifeDepth, size: 0.95f, seconds: 9),
        Drifting("boat-sail", new(0.4f, -4.58f), SeaLifeDepth, size: 0.95f, way: new(0.35f, -0.05f), seconds: 26, Rocking()),
        Drifting("boat-sail", new(-6.25f, -2.33f), SeaLifeDepth, size: 0.8f, way: new(0.15f, -0.4f), seconds: 31, Rocking()),
        Drifting("boat-paper", new(1.75f, -4.29f), SeaLifeDepth, size: 0.7f, way: new(-0.12f, -0.06f), seconds: 11, Rocking()),
        Drifting("whale", new(6, -2.58f), SeaLifeDepth, size: 0.9f, way: new(0, -0.07f), seconds: 5),
        Drifting("balloon", new(-0.62f, 2.67f), SkyDepth, size: 0.9f, way: new(1.5f, 0.6f), seconds: 50, Rocking()),
        Drifting("gull", new(-6, -3.9f), SkyDepth, size: 0.8f, way: new(1.2f, -0.5f), seconds: 17, Rocking()),
        Drifting("gull", new(5.9f, -4.1f), SkyDepth, size: 0.65f, way: new(-0.8f, -0.45f), seconds: 13, Rocking()),
        Drifting("gull", new(-6.1f, 4.2f), SkyDepth, size: 0.7f, way: new(1.4f, 0.4f), seconds: 19, Rocking()),
        CloudShadow("cloud-shadow-1", y: 1.9f, start: -2, seconds: 150),
        CloudShadow("cloud-shadow-2", y: -1.9f, start: 1, seconds: 115),
    };

    /// <summary>Goes round clockwise once in so many seconds.</summary>
    public static SceneObject Turning(string picture, Vector2 place, float z, float size, float seconds)
    {
        var thing = Picture(picture, picture, place, z, size);
        thing.Add(new Wheel(-360 / seconds));
        return thing;
    }

    static Rotator Rocking() => new() { rotationMin = -3, rotationMax = 3, duration = Chance.Between(1.2f, 1.8f) };

    /// <summary>Goes a way and back again in so many seconds.</summary>
    static SceneObject Drifting(string picture, Vector2 place, float z, float size, Vector2 way, float seconds, Component? motion = null)
    {
        var body = Picture("Body", picture, size: size);
        if (motion != null)
            body.Add(motion);
        var drift = new Clip(loops: true).Position("Body", (0, default), (seconds / 2, new(way, 0)), (seconds, default));
        return new(picture, place.X, place.Y, z) { new Animator(drift), body };
    }

    static SceneObject CloudShadow(string picture, float y, float start, float seconds)
    {
        var shadow = Picture(picture, picture, new(start, y), SkyDepth + 0.05f);
        shadow.Add(new Crossing(seconds));
        return shadow;
    }

    /// <summary>Crosses the whole map from left to right, again and again.</summary>
    sealed class Crossing(float seconds) : Component
    {
        const float Way = 16.5f;

        protected override void OnFrame() =>
            Owner.LocalPosition = Owner.LocalPosition with { X = MathF.IEEERemainder(Owner.LocalPosition.X + Way / seconds * Clock.Delta, Way) };
    }
}
