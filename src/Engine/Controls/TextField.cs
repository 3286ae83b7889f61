using System.Text;

namespace Quillfen.Engine;

/// <summary>A line to type into, or several if its label wraps. It is being edited while it has the focus.</summary>
public class TextField : Control
{
    readonly Notice<string> changed = new("text changed"), submitted = new("text submitted"), editEnded = new("editing ended");
    readonly EditedLine line = new();
    string textBefore = "";

    /// <summary>Tells every change, also one made by code.</summary>
    public IObservable<string> Changed => changed;

    /// <summary>Enter was pressed in a single line; the editing has ended just before.</summary>
    public IObservable<string> Submitted => submitted;

    /// <summary>The focus has gone, for whatever reason.</summary>
    public IObservable<string> EditEnded => editEnded;

    /// <summary>The most characters that it takes; 0: any number.</summary>
    public int CharacterLimit { get; set; }

    /// <summary>Which characters it takes, such as <see cref="Rune.IsDigit"/>; null: all that can be seen.</summary>
    public Predicate<Rune>? Accepts { get; set; }

    /// <summary>It looks as ever, but only code changes its text: for a keypad on the screen.</summary>
    public bool IsReadOnly { get; set; }

    /// <summary>An input method is at work on what is selected.</summary>
    internal bool IsComposing { get; private set; }

    public override bool TakesFocus => !IsReadOnly;

    /// <summary>Below the field's object. A field without one is typed into unseen.</summary>
    public FieldText? Label { get; set; }

    /// <summary>Shown while there is no text.</summary>
    public SceneObject? Placeholder { get; set; }

    public string Text
    {
        get => line.Text;
        set
        {
            var before = Text;
            if (value == before)
                return;
            KeepComposed();
            line.SelectAll();
            Insert(value);
            if (!IsFocused)
                line.MoveTo(0); // a long text shows its beginning
            TellChange(before);
        }
    }

    bool HasSeveralLines => Label is { Wraps: true };

    public void MoveCaretToEnd() => MoveTo(Text.Length);

    /// <summary>Goes on with what was typed or composed in this frame while nobody had the keyboard, and takes that.</summary>
    public void TakeUpTyping()
    {
        var strokes = World.Input.Keystrokes;
        for (var i = 0; i < strokes.Count; i++)
        {
            if (strokes[i].Text == "")
                continue;
            Focus();
            MoveCaretToEnd();
            OnKey(strokes[i]);
        }
    }

    protected override void OnPaused(bool paused) => KeepComposed();

    protected override void OnFocusChanged(bool focused)
    {
        if (!focused)
        {
            KeepComposed();
            line.MoveTo(0);
            editEnded.Tell(Text);
            return;
        }
        textBefore = Text;
        if (HasSeveralLines)
            MoveCaretToEnd(); // the next key must not replace a whole letter
        else
            line.SelectAll();
    }

    protected internal override bool TakesDrag(Axis way) => !IsReadOnly && (way == Axis.Horizontal || HasSeveralLines);

    protected override void OnPress(Vector2 point)
    {
        KeepComposed();
        line.MoveTo(PlaceAt(point));
    }

    protected override void OnDrag(Vector2 point) => MoveTo(PlaceAt(point), selects: true);

    protected override void OnKey(Keystroke stroke)
    {
        // While something is composed, the keys are the input method's.
        if (IsReadOnly || IsComposing && stroke.Key != Key.None)
            return;
        if (stroke.Key == Key.Enter && (submitted.HasListeners || HasSeveralLines))
            World.Input.Swallow(Key.Enter);
        if (stroke.Key is Key.Escape or Key.Enter && !HasSeveralLines)
        {
            if (stroke.Key == Key.Escape)
                Text = textBefore;
            World.Controls.Focus(null);
            if (stroke.Key == Key.Enter)
                submitted.Tell(Text);
            return;
        }
        var before = Text;
        if (stroke.IsComposing)
            Compose(stroke.Text);
        else
            Edit(stroke);
        TellChange(before);
    }

    // What is composed stays selected.
    void MoveTo(int place, bool selects = false)
    {
        if (!IsComposing)
            line.MoveTo(place, selects);
    }

    // It is already part of the text, and what comes next takes its place. Only the final text has to keep to the limit.
    void Compose(string text)
    {
        var composed = Accepted(text);
        if (composed == "" && !IsComposing)
            return;
        line.Replace(composed);
        line.MoveTo(line.Caret - composed.Length, selects: true);
        IsComposing = composed != "";
    }

    // Not everybody confirms the last word before tapping a button, and in Korean nobody does.
    void KeepComposed()
    {
        if (!IsComposing)
            return;
        var before = Text;
        World.Input.EndComposing();
        Insert(line.Selected);
        TellChange(before);
    }

    void Edit(Keystroke stroke)
    {
        var dropsSelection = line.Start != line.End && !stroke.WithShift;
        switch (stroke.Key)
        {
            case Key.Left: line.MoveTo(dropsSelection ? line.Start : line.Before(line.Caret), stroke.WithShift); break;
            case Key.Right: line.MoveTo(dropsSelection ? line.End : line.After(line.Caret), stroke.WithShift); break;
            case Key.Up when HasSeveralLines: MoveToLine(-1, line.Column, stroke.WithShift); break;
            case Key.Down when HasSeveralLines: MoveToLine(1, line.Column, stroke.WithShift); break;
            case Key.Home when HasSeveralLines && !stroke.WithControl: MoveToLine(0, 0, stroke.WithShift); break;
            case Key.End when HasSeveralLines && !stroke.WithControl: MoveToLine(0, float.MaxValue, stroke.WithShift); break;
            case Key.Home: line.MoveTo(0, stroke.WithShift); break;
            case Key.End: line.MoveTo(Text.Length, stroke.WithShift); break;
            case Key.Backspace: line.Erase(line.Before(line.Caret)); break;
            case Key.Delete: line.Erase(line.After(line.Caret)); break;
            case Key.Enter: Type("\n"); break;
            case Key.A when stroke.WithControl: line.SelectAll(); break;
            case Key.V when stroke.WithControl: Type(World.Input.Clipboard.Text); break;
            case Key.C or Key.X when stroke.WithControl && line.Selected != "":
                World.Input.Clipboard.Text = line.Selected;
                if (stroke.Key == Key.X)
                    line.Replace("");
                break;
            default: Type(stroke.Text); break;
        }
    }

    void MoveToLine(int step, float? column, bool selects)
    {
        Show(); // what was typed in this very frame has not been wrapped yet
        var kept = column ?? Label!.ColumnOf(line.Caret);
        line.MoveTo(Label!.PlaceBeside(line.Caret, step, kept), selects, kept);
    }

    // What is refused as a whole leaves the selection alone.
    void Type(string text)
    {
        if (Accepted(text) != "")
            Insert(text);
    }

    void Insert(string text)
    {
        line.Replace(Accepted(text), CharacterLimit);
        IsComposing = false;
    }

    string Accepted(string text) => string.Concat(text.EnumerateRunes().Where(character =>
        character.Value == '\n' ? HasSeveralLines : !Rune.IsControl(character) && (Accepts?.Invoke(character) ?? true)));

    void TellChange(string before)
    {
        if (Text != before)
            changed.Tell(Text);
    }

    protected override void Show()
    {
        base.Show();
        Placeholder?.Active = Text == "";
        Label?.Show(IsComposing ? new(Text, line.End, line.End, line.Selected.Length, IsFocused) : new(Text, line.Caret, line.Anchor, 0, IsFocused));
        if (IsFocused && Label != null && World.Visuals.MainCamera is { } camera)
            World.Input.CaretPlace = camera.WorldToScreen(Label.Owner.ToWorld(new(Label.CaretPlace, 0)));
    }

    int PlaceAt(Vector2 point) => Math.Min(Text.Length, Label?.PlaceAt(Label.Owner.ToLocal(Owner.ToWorld(new(point, 0))).AsVector2()) ?? Text.Length);
}
