namespace Quillfen.Engine;

/// <summary>Shows one choice out of several, and all of them while it is open.</summary>
public class Dropdown(TextMesh caption, DropdownList list) : Control
{
    readonly Notice<int> changed = new("choice changed");

    /// <summary>Tells every change, also one made by code.</summary>
    public IObservable<int> Changed => changed;

    public IReadOnlyList<string> Options
    {
        get;
        set
        {
            field = value;
            list.Close();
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

    public bool IsOpen => list.IsOpen;

    protected internal override void OnPress(Vector2 point) => list.Grab(point);

    protected internal override void OnDrag(Vector2 point) => list.Pull(point);

    protected internal override void OnClick(Vector2 point)
    {
        if (!IsOpen)
            list.Open(Options, Value);
        else if (!list.WasPulled)
            Choose(list.OptionAt(point) ?? Value);
    }

    protected internal override void OnKey(Keystroke stroke)
    {
        var step = stroke.Key switch { Key.Up => -1, Key.Down => 1, _ => 0 };
        if (!IsOpen)
        {
            if (World.Controls.IsInReach(this))
                Value += step;
            base.OnKey(stroke);
        }
        else if (stroke.Key == Key.Escape)
            list.Close();
        else if (stroke is { Key: Key.Enter or Key.Space, IsRepeat: false })
            Choose(list.Marked);
        else
            list.Mark(list.Marked + step);
    }

    protected internal override void OnFocusChanged(bool focused) => list.Close();

    protected override void Show()
    {
        base.Show();
        caption.Text = Options.Count > 0 ? Options[Value] : "";
    }

    void Choose(int option)
    {
        list.Close();
        Value = option;
    }
}
