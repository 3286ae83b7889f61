namespace Quillfen.Engine;

/// <summary>Fades everything on and below its object together, and switches the controls there off while a form waits for an answer.</summary>
public sealed class ControlGroup : Component, IEnclosure
{
    /// <summary>At 0 nothing is hit either.</summary>
    public float Alpha { get; set; } = 1;

    public bool Interactable { get; set; } = true;

    /// <summary>Off: the pointer goes through to what lies behind.</summary>
    public bool BlocksPointer { get; set; } = true;

    Inherited IEnclosure.Restrict(Inherited outer) =>
        Enabled ? outer with { Alpha = outer.Alpha * Alpha, Interactable = outer.Interactable && Interactable, IsHit = outer.IsHit && BlocksPointer } : outer;
}

/// <summary>What lies below its object is seen and hit only inside the object's rectangle. The cut is exact for what stands upright.</summary>
public sealed class Mask : Component, IEnclosure
{
    Rect? rect;

    Inherited IEnclosure.Restrict(Inherited outer) =>
        Enabled && (rect ??= Get<Rect>())?.Bounds is { } window ? outer with { Window = outer.Window?.Meet(window) ?? window } : outer;
}
