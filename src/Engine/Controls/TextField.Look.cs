namespace Quillfen.Engine;

// What is seen of the line: a text too long for the field moves along with the caret.
public partial class TextField
{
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
