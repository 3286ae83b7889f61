namespace Quillfen.Tallyvale.Core.Animation;

/// <summary>The ten clouds that can cover the whole screen.</summary>
static class Clouds
{
    public const int Count = 10;

    public static Sprite[] Below(SceneObject cover)
    {
        var clouds = cover.GetAllBelow<Sprite>(includeInactive: true);
        if (clouds.Count < Count)
            throw new InvalidOperationException($"{cover.Path} has {clouds.Count} clouds, but {Count} cover the screen.");
        return [.. clouds[..Count]];
    }

    /// <summary>One frame of a cloud's flight away from the middle of the picture, faster and faster.</summary>
    public static void FlyAway(Sprite cloud, float alpha)
    {
        var offset = cloud.Owner.Position - Camera.Main.Owner.LocalPosition;
        cloud.Owner.Position += Clock.Delta * 2 * offset;
        cloud.Colour = Colour.White.WithAlpha(Math.Max(alpha, 0));
    }

    public static void PutBack(Sprite[] clouds, List<Vector3> places)
    {
        for (var i = 0; i < Count; i++)
        {
            clouds[i].Owner.LocalPosition = places[i];
            clouds[i].Colour = Colour.White;
        }
    }
}
