namespace Quillfen.Tallyvale;

/// <summary>A part of a screen that can be shown and hidden.</summary>
public interface IView
{
    /// <summary>Told when <see cref="Visible"/> has changed, before any animation.</summary>
    Action<IView>? OnVisibleChange { get; set; }

    /// <summary>The state that was asked for, however far the animation is.</summary>
    bool Visible { get; set; }

    void SetVisible(bool visible);

    /// <summary>The same change as steps, for the caller to run and wait for.</summary>
    IEnumerator<Wait?> SetVisibleAsync(bool visible);
}

/// <summary>Animates the view on its object. The view takes one step a frame, whatever the steps ask to wait for.</summary>
public interface IViewHandler
{
    bool Enabled { get; set; }
    IEnumerator<Wait?> SetVisibleAnimation(bool visible);
}

/// <summary>Puts its part of the view on its object into the first state, without animation.</summary>
public interface IViewInitializer
{
    bool Enabled { get; set; }
    void Initialize(bool visible);
}

public abstract class ViewHandler : Component, IViewHandler
{
    public abstract IEnumerator<Wait?> SetVisibleAnimation(bool visible);
}
