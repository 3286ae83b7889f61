namespace Quillfen.Engine;

/// <summary>Shows one choice out of several, and all of them while it is open.</summary>
public class Dropdown : Control
{
    readonly Notice<int> changed = new("choice changed");

    /// <summary>Tells every change, also one made by code.</summary>
    public IObservable<int> Changed => changed;

    /// <summary>Shows the chosen option.</summary>
    public TextMesh? Label { get; set; }

    public DropdownList? List { get; set; }

    public IReadOnlyList<string> Options
    {
        get;
        set
        {
            field = value;
            List?.Close();
            Value = Math.Min(Value, value.Count - 1);
        }
    } = [];

    /// <summary>Place of the chosen option.</summary>
    public int Value
    {
        get;
        set
        {
            value = Math.Clamp(value, 0, Math.Max(0, Options.Count - 1));
            if (field == value)
                return;
            field = value;
            changed.Tell(value);
        }
    }

    public bool IsOpen => List is { IsRunning: true };

    protected override void OnClick(Vector2 point)
    {
        if (Options.Count > 0)
            List?.Open(this);
    }

    protected override void OnKey(Keystroke stroke)
    {
        if (stroke.Key is not (Key.Up or Key.Down))
            base.OnKey(stroke);
        else if (World.Controls.IsInReach(this))
            Value += stroke.Key == Key.Up ? -1 : 1;
    }

    protected override void OnDisabled() => List?.Close();

    protected override void Show()
    {
        base.Show();
        Label?.Text = Options.Count > 0 ? Options[Value] : "";
    }
}
