using Quillfen.Tallyvale.Core.Parallax;

namespace Quillfen.Tallyvale.Scenes;

/// <summary>Where one thing stands in a landscape, as the child sees it at first. What is for sale also has its number.</summary>
public sealed record Placement(string Picture, float X, float Y, float Z, float Scale, float Turn, int Offered);

/// <summary>Builds what slides by at several depths while the child moves along a stage.</summary>
/// <param name="geometry">How far the camera goes, and how things slide meanwhile.</param>
/// <param name="firstView">Where the camera stands in the first view; all places are given for it.</param>
public sealed class Landscape(ParallaxMgr geometry, float firstView)
{
    /// <summary>Width of the pictures that repeat.</summary>
    const float LayerWidth = 54;

    /// <summary>Half of the widest picture that a window shows.</summary>
    const float HalfView = 12;

    /// <summary>Catches drags wherever nothing else is touched.</summary>
    public static SceneObject Background() => new("Background") { new BoxCollider(2 * HalfView, 11), new ParallaxBackground() };

    /// <summary>One thing, whose pictures stand around its foot. With a period it comes again after so many units.</summary>
    public SceneObject Piece(Placement place, SceneObject thing, float period = 0)
    {
        var piece = new SceneObject(place.Picture, place.X, place.Y, place.Z, scale: place.Scale) { Slide(place.X, place.Y, place.Z, period), thing };
        piece.LocalAngles = new(0, 0, place.Turn);
        return piece;
    }

    /// <summary>A picture that repeats from one end of the stage to the other.</summary>
    /// <param name="motion">Depth that decides how fast it slides.</param>
    /// <param name="order">Depth at which it is painted: the ground slides with the trees, but lies behind all that stands on it.</param>
    /// <param name="width">After which it repeats.</param>
    public SceneObject Layer(string picture, float motion, float order, float width = LayerWidth)
    {
        var speed = (geometry.ZMax - motion) / (geometry.ZMax - geometry.ZMin) * -geometry.FactXAtZMin;
        var left = speed * (geometry.m_CamXMin - geometry.XDepassementMax - firstView) - HalfView;
        var right = speed * (geometry.m_CamXMax + geometry.XDepassementMax - firstView) + HalfView;
        var layer = new SceneObject(picture, z: motion) { Slide(0, 0, motion) };
        for (var i = (int)MathF.Round(left / width); i <= (int)MathF.Round(right / width); i++)
            layer.Add(new SceneObject($"Part {i}", i * width, z: order - motion) { new Sprite(picture) });
        return layer;
    }

    /// <summary>The same for a stage that has no end.</summary>
    public SceneObject EndlessLayer(string picture, float motion, float order) => new(picture, z: motion)
    {
        Slide(0, 0, motion, LayerWidth),
        Enumerable.Range(-1, 3).Select(i => new SceneObject($"Part {i}", i * LayerWidth, z: order - motion) { new Sprite(picture) }),
    };

    ParallaxScript Slide(float x, float y, float z, float period = 0) =>
        new() { period = period, m_OriPos = new(firstView + x, y, z), m_OriCamPos = new(firstView, 0, 0) };
}
