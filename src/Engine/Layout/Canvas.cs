namespace Quillfen.Engine;

/// <summary>
/// A rectangle that covers the screen, wherever its object hangs and however the camera moves and zooms: ten units high,
/// and as wide as the window makes it. While it is disabled, nothing on it is seen or hit.
/// </summary>
public sealed class Canvas : Rect, IEnclosure
{
    public const float ScreenHeight = 10;

    internal override void LayOutAlone()
    {
        if (World.Visuals.MainCamera is { } camera)
        {
            var zoom = 2 * camera.HalfHeight / ScreenHeight;
            var middle = Owner.Parent?.ToLocal(camera.Owner.Position) ?? camera.Owner.Position;
            Owner.LocalPosition = middle with { Z = Owner.LocalPosition.Z };
            Owner.Scale = new(zoom, zoom, Owner.Scale.Z);
        }
        Resize(new(ScreenHeight * World.Screen.Shape, ScreenHeight));
    }

    Inherited IEnclosure.Restrict(Inherited outer) => Enabled ? outer : outer with { Alpha = 0 };
}
