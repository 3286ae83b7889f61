namespace Quillfen.Tallyvale;

/// <summary>The base of every menu, dialog and panel. Handlers on its object animate it; without any it switches its root on and off.</summary>
public class View : ViewHandler, IView, IViewInitializer
{
    public Action<IView>? onVisibilityChange;

    /// <summary>What is switched when no handler does the work; without one, the view's own object.</summary>
    public SceneObject? root;

    protected bool visible = true;

    IViewHandler[] handlers = [];
    IViewInitializer[] initializers = [];
    bool initialized;

    /// <summary>Clears the flag at the start, whatever it says by then. It takes an initializer, such as a fade, to hide anything.</summary>
    public bool InvisibleOnStart { get; set; }
    public bool IsInvisibleOnStart => InvisibleOnStart;

    public virtual Action<IView>? OnVisibleChange { get => onVisibilityChange; set => onVisibilityChange = value; }
    public virtual bool Visible { get => visible; set => SetVisible(value); }

    protected override void OnStarted() => Initialize(visible && !InvisibleOnStart);

    public virtual void Initialize(bool visible)
    {
        root ??= Owner;
        initializers = [.. Owner.Components.OfType<IViewInitializer>().Where(other => other != this)];
        handlers = [.. Owner.Components.OfType<IViewHandler>().Where(other => other != this && other.Enabled)];
        this.visible = visible;
        InitializeOthers();
        initialized = true;
    }

    /// <summary>A change that is still running is abandoned where it stands.</summary>
    public virtual void SetVisible(bool visible)
    {
        if (initialized)
            StopRoutines();
        Record(visible);
        Owner.Active = true;
        if (!initialized || !IsAlive)
            return;
        if (Owner.IsActiveInScene)
            Run(Animate());
        else
            Skip();
    }

    /// <summary>Neither stops a running change nor switches the object on.</summary>
    public virtual IEnumerator<Wait?> SetVisibleAsync(bool visible)
    {
        Record(visible);
        if (initialized)
            yield return Wait.For(Animate());
    }

    /// <summary>The view's own step, before those of its handlers.</summary>
    public override IEnumerator<Wait?> SetVisibleAnimation(bool visible)
    {
        if (handlers.Length == 0)
            root?.Active = visible;
        yield return null;
    }

    void Record(bool value)
    {
        if (visible == value)
            return;
        visible = value;
        onVisibilityChange?.Invoke(this);
    }

    IEnumerator<Wait?> Animate()
    {
        var enumerators = Array.ConvertAll(handlers, handler => handler.SetVisibleAnimation(visible));
        yield return Wait.For(SetVisibleAnimation(visible));
        while (Step(enumerators))
            yield return null;
    }

    static bool Step(IEnumerator<Wait?>[] enumerators)
    {
        var goesOn = false;
        foreach (var steps in enumerators)
            goesOn |= steps.MoveNext();
        return goesOn;
    }

    // Below a hidden object no routine runs. The view must still look like its flag when that object comes back.
    void Skip()
    {
        InitializeOthers();
        if (handlers.Length == 0)
            root?.Active = visible;
    }

    void InitializeOthers()
    {
        foreach (var initializer in initializers)
            initializer.Initialize(visible);
    }
}
