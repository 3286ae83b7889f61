namespace Quillfen.Engine;

/// <summary>Draws nothing, but asks for the pixels of everything that it is told to draw.</summary>
sealed class PreparingPainter(PixelStore pixels) : Painter
{
    View view;
    bool ready;

    /// <summary>Whether all pixels for what lies below an object are there.</summary>
    public bool Prepare(SceneObject root)
    {
        if (!root.IsAlive || root.World.Visuals.MainCamera is not { } camera)
            return true;
        view = View.Of(camera, new(root.World.Screen.Width, root.World.Screen.Height));
        ready = true;
        foreach (var visual in root.GetAllBelow<Visual>(includeInactive: true))
            visual.Prepare(this);
        return ready;
    }

    /// <summary>Asks for the pixels of things as they look now.</summary>
    public void Prepare(List<Visual> visuals, View seenAs)
    {
        view = seenAs;
        foreach (var visual in visuals)
            visual.Draw(this);
    }

    public override bool Draw(Picture picture, in Matrix3x2 place, Colour tint)
    {
        if (picture.IsEmpty)
            return true;
        pixels.Choose(picture, view, place * view.ToPixels, out var isReady);
        ready &= isReady;
        return isReady;
    }
}
