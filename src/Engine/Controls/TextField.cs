using System.Text;

namespace Quillfen.Engine;

/// <summary>One line to type into. It is being edited while it has the focus.</summary>
public class TextField : Control
{
    readonly Notice<string> changed = new("text changed"), submitted = new("text submitted"), editEnded = new("editing ended");
    readonly EditedLine line = new();
    string textBefore = "";

    /// <summary>Tells every change, also one made by code.</summary>
    public IObservable<string> Changed => changed;

    /// <summary>Enter was pressed; the editing has ended just before.</summary>
    public IObservable<string> Submitted => submitted;

    /// <summary>The focus has gone, for whatever reason.</summary>
    public IObservable<string> EditEnded => editEnded;

    /// <summary>The most characters that it takes; 0: any number.</summary>
    public int CharacterLimit { get; set; }

    /// <summary>Which characters it takes, such as <see cref="Rune.IsDigit"/>; null: all that can be seen.</summary>
    public Predicate<Rune>? Accepts { get; set; }

    public string Text
    {
        get => line.Text;
        set
        {
            var before = Text;
            if (value == before)
                return;
            line.SelectAll();
            Insert(value);
            if (!IsFocused)
                line.MoveTo(0); // a long text shows its beginning
            TellChange(before);
        }
    }

    protected internal override void OnFocusChanged(bool focused)
    {
        if (!focused)
        {
            line.MoveTo(0);
            editEnded.Tell(Text);
            return;
        }
        textBefore = Text;
        line.SelectAll();
    }

    protected internal override void OnPress(Vector2 point) => line.MoveTo(PlaceAt(point));

    protected internal override void OnDrag(Vector2 point) => line.MoveTo(PlaceAt(point), selects: true);

    protected internal override void OnKey(Keystroke stroke)
    {
        if (stroke.Key == Key.Escape)
            Text = textBefore;
        if (stroke.Key is Key.Escape or Key.Enter)
        {
            World.Controls.Focus(null);
            if (stroke.Key == Key.Enter)
                submitted.Tell(Text);
            return;
        }
        var before = Text;
        Edit(stroke);
        TellChange(before);
    }

    void Edit(Keystroke stroke)
    {
        var dropsSelection = line.Start != line.End && !stroke.WithShift;
        switch (stroke.Key)
        {
            case Key.Left: line.MoveTo(dropsSelection ? line.Start : line.Before(line.Caret), stroke.WithShift); break;
            case Key.Right: line.MoveTo(dropsSelection ? line.End : line.After(line.Caret), stroke.WithShift); break;
            case Key.Home: line.MoveTo(0, stroke.WithShift); break;
            case Key.End: line.MoveTo(Text.Length, stroke.WithShift); break;
            case Key.Backspace: line.Erase(line.Before(line.Caret)); break;
            case Key.Delete: line.Erase(line.After(line.Caret)); break;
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

    // What is refused as a whole leaves the selection alone.
    void Type(string text)
    {
        if (Accepted(text) != "")
            Insert(text);
    }

    void Insert(string text) => line.Replace(Accepted(text), CharacterLimit);

    string Accepted(string text) => string.Concat(text.EnumerateRunes().Where(character => !Rune.IsControl(character) && (Accepts?.Invoke(character) ?? true)));

    void TellChange(string before)
    {
        if (Text != before)
            changed.Tell(Text);
    }

    // What is seen of the line: a text too long for the field moves along with the caret.

    /// <summary>Seconds for which the caret is seen, and then for which it is not.</summary>
    const float Blink = 0.53f;

    (string? Text, int Caret, int Anchor) shown;
    int firstShown;
    float lastMove;

    /// <summary>Begins on its object, which is a child of the field's. A field without one is typed into unseen.</summary>
    public TextMesh? Label { get; set; }

    /// <summary>The room for the text, from the label's object to the right.</summary>
    public float Width { get; set; } = float.MaxValue;

    /// <summary>Shown while there is no text.</summary>
    public SceneObject? Placeholder { get; set; }

    /// <summary>Children of the label's object. The selection is one unit wide around its origin.</summary>
    public SceneObject? Caret { get; set; }
    public SceneObject? Selection { get; set; }

    protected override void Show()
    {
        base.Show();
        if (Label != null && shown != (Text, line.Caret, line.Anchor))
            LayOut(Label);
        Placeholder?.Active = Text == "";
        Selection?.Active = IsFocused && line.Start != line.End;
        Caret?.Active = IsFocused && line.Start == line.End && (Clock.RealTime - lastMove) % (2 * Blink) < Blink;
    }

    void LayOut(TextMesh label)
    {
        (shown, lastMove) = ((Text, line.Caret, line.Anchor), Clock.RealTime);
        firstShown = Math.Min(firstShown, line.Caret);
        while (firstShown > 0 && Fits(line.Before(firstShown), Text.Length))
            firstShown = line.Before(firstShown);
        while (!Fits(firstShown, line.Caret))
            firstShown = line.After(firstShown);
        var end = line.Caret;
        while (end < Text.Length && Fits(firstShown, line.After(end)))
            end = line.After(end);

        label.Text = Text[firstShown..end];
        var (left, right) = (X(line.Start), X(line.End));
        Caret?.LocalPosition = Caret.LocalPosition with { X = X(line.Caret) };
        Selection?.LocalPosition = Selection.LocalPosition with { X = (left + right) / 2 };
        Selection?.LocalScale = Selection.LocalScale with { X = right - left };

        bool Fits(int from, int to) => label.WidthOf(Text.AsSpan(from..to)) <= Width;
        float X(int place) => label.WidthOf(Text.AsSpan(firstShown..Math.Clamp(place, firstShown, end)));
    }

    /// <summary>The gap between two characters that is nearest to a point. Left of the field it is the one before those that are seen.</summary>
    int PlaceAt(Vector2 point)
    {
        if (Label == null)
            return Text.Length;
        var x = point.X - Label.Owner.LocalPosition.X;
        var place = Math.Min(firstShown, Text.Length);
        if (x < 0)
            return line.Before(place);
        for (; place < Text.Length; place = line.After(place))
        {
            var width = Label.WidthOf(Text.AsSpan(place..line.After(place)));
            if (x < width / 2)
                break;
            x -= width;
        }
        return place;
    }
}
