namespace Quillfen.Engine;

/// <summary>Draws nothing, but asks for the pixels of everything that it is told to draw.</summary>
/// <param name="pixels">Makes them.</param>
/// <param name="haste">How badly they are needed.</param>
/// <param name="onlyNear">Leaves out what lies more than half a window beside the view.</param>
sealed class PreparingPainter(PixelStore pixels, Haste haste = Haste.None, bool onlyNear = false) : Painter
{
    Viewpoint view;
    bool ready;

    /// <summary>Whether all pixels for what lies below an object are there, as it will be seen when it has moved by so much.</summary>
    public bool Prepare(SceneObject root, Vector3 move = default)
    {
        if (!root.IsAlive || root.World.Visuals.MainCamera is not { } camera)
            return true;
        view = Viewpoint.Of(camera, new(root.World.Screen.Width, root.World.Screen.Height), move);
        ready = true;
        foreach (var visual in root.GetAllBelow<Visual>(includeInactive: true))
            visual.CallPrepare(this);
        if (!ready)
            pixels.Hurry(haste);
        return ready;
    }

    /// <summary>Asks for the pixels of things as they look now.</summary>
    public void Prepare(List<Visual> visuals, Viewpoint seenAs)
    {
        view = seenAs;
        foreach (var visual in visuals)
            visual.CallDraw(this);
    }

    public override bool Draw(Picture picture, in Matrix3x2 place, Colour tint)
    {
        var toPixels = place * view.ToPixels;
        if (picture.IsEmpty || onlyNear && !view.Shows(picture.Bounds, toPixels, view.Size / 2))
            return true;
        pixels.Choose(picture, view, toPixels, out var isReady, mayMove: Inherited.Alpha > 0); // a screen that is faded out comes back where it is
        ready &= isReady;
        return isReady;
    }
}
