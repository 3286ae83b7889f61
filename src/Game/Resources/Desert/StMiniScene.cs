namespace Quillfen.Tallyvale;

/// <summary>One stretch of the desert: a few rocks, and the tortoise at its end.</summary>
public sealed class StMiniScene(SceneObject ground, StToolBlocker blocker)
{
    const float HelperWidth = 2.5f;

    /// <summary>About where the helpers stand, from the middle of a stretch.</summary>
    const float PackerPlace = -3.25f, AccountantPlace = 0.6f;

    /// <summary>A rock of this scale or more is tall enough to hide a helper.</summary>
    const float TallScale = 1.1f;

    /// <summary>So many places are tried for a rock.</summary>
    const int Places = 24;

    readonly List<(float X, float Width)> taken = [];

    public readonly SceneObject m_GO = ground;
    public readonly StToolBlocker m_ToolBlocker = blocker;
    public readonly List<StGeneratorRock> m_LGenerator = [];

    /// <summary>How far the camera goes in it.</summary>
    public float m_XMin, m_XMax;

    public float Middle => (m_XMin + m_XMax) / 2;

    /// <summary>A place for one more rock, from the middle of the stretch: whole between two edges, and by chance among those where it hides the least.</summary>
    public float TakeRoom(StGeneratorRock newRock, float reach, float leftEdge, float rightEdge)
    {
        var scale = newRock.Owner.LocalScale.X;
        var width = 2 * scale * newRock.halfWidth;
        var (left, right) = (Math.Max(-reach, leftEdge + width / 2), Math.Min(reach, rightEdge - width / 2));
        var first = Chance.Between(0, 1);
        var places = Enumerable.Range(0, Places).Select(i => float.Lerp(left, right, (first + (float)i / Places) % 1));
        var place = places.MinBy(x => HiddenRocks(x) + HiddenHelpers(x));
        taken.Add((place, width));
        return place;

        float HiddenRocks(float x) => taken.Sum(rock => Hidden(x, rock.X, rock.Width));

        float HiddenHelpers(float x) => scale < TallScale ? 0 : 2 * Hidden(x, PackerPlace, HelperWidth) + Hidden(x, AccountantPlace, HelperWidth);

        // Squared: two edges that touch are better than one rock that is gone.
        float Hidden(float x, float otherX, float otherWidth) => MathF.Pow(Math.Max(0, 1 - 2 * Math.Abs(x - otherX) / (width + otherWidth)), 2);
    }

    public List<ItemBase> LyingStones() => [.. m_LGenerator.SelectMany(static rock => rock.GetLItemToCollect())];
}
