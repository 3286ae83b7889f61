namespace Quillfen.Tallyvale;

/// <summary>The pictures below some hidden objects. While they are not wanted their sprites have none, so that nobody makes their pixels in advance.</summary>
public sealed class SparePictures(params SceneObject[] things)
{
    readonly List<Sprite> sprites = [.. things.SelectMany(static thing => thing.GetAllBelow<Sprite>(includeInactive: true))];
    List<string?>? putAway;

    public bool AreWanted
    {
        get => putAway == null;
        set
        {
            if (value == AreWanted)
                return;
            var kept = putAway;
            putAway = value ? null : sprites.ConvertAll(static sprite => sprite.Picture);
            foreach (var (i, sprite) in sprites.Index())
                sprite.Picture = kept?[i];
        }
    }
}
