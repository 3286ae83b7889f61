namespace Quillfen.Engine;

/// <summary>A switch, a tick box, or one tab of several.</summary>
public class Toggle : Control
{
    readonly Notice<bool> changed = new("toggle changed");

    /// <summary>Tells every change, also one made by code.</summary>
    public IObservable<bool> Changed => changed;

    public bool IsOn
    {
        get;
        set
        {
            if (field == value)
                return;
            field = value;
            if (value)
                Group?.Choose(this);
            changed.Tell(value);
        }
    }

    /// <summary>The toggles of which only one is on.</summary>
    public ToggleGroup? Group
    {
        get;
        set
        {
            field?.Forget(this);
            field = value;
            if (IsOn)
                value?.Choose(this);
        }
    }

    public ControlPictures? OnPictures { get; set; }
    public ControlPictures? OffPictures { get; set; }

    protected override void OnClick(Vector2 point) => IsOn = Group != null || !IsOn;

    protected override void Show()
    {
        Pictures = IsOn ? OnPictures : OffPictures;
        base.Show();
    }
}

/// <summary>Of its toggles at most one is on, and a click cannot turn that one off.</summary>
public sealed class ToggleGroup
{
    Toggle? last;

    public Toggle? Chosen => last is { IsAlive: true, IsOn: true } ? last : null;

    internal void Choose(Toggle toggle)
    {
        var before = Chosen;
        last = toggle;
        if (before != toggle)
            before?.IsOn = false;
    }

    internal void Forget(Toggle toggle)
    {
        if (last == toggle)
            last = null;
    }
}
