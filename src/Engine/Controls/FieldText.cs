using System.Text;

namespace Quillfen.Engine;

/// <summary>
/// What is seen of a field's text, with caret and selection. It keeps its size and moves along with the caret:
/// sideways in one line, or line by line if it wraps.
/// </summary>
public sealed class FieldText : Visual, IRectContent
{
    /// <summary>Seconds for which the caret is seen, and then for which it is not.</summary>
    const float Blink = 0.53f;

    const float PenWidth = 0.03f;

    readonly PixelPicture ink = new(1, 1) { Pixels = [Colour.White] };
    readonly List<(int Start, int End)> lines = [];

    /// <summary>Where the text wraps: those lines, and all that are not seen.</summary>
    readonly List<(int Start, int End)> wrapped = [];

    FieldState state = new("", 0, 0, 0, false);
    TextPicture? picture;
    Vector2 room;
    int firstShown;
    double lastMove;

    public float CharacterSize { get; init; } = 0.5f;
    public Colour CaretColour { get; init; } = Colour.Black;
    public Colour SelectionColour { get; init; } = Colour.Black.WithAlpha(0.2f);

    /// <summary>Fills as many lines as it has room for.</summary>
    public bool Wraps { get; init; }

    /// <summary>The part of the text that is seen, with a line feed where it wraps.</summary>
    public string Shown { get; private set; } = "";

    /// <summary>The middle of the caret in the object's space.</summary>
    public Vector2 CaretPlace => PlaceOf(state.Caret, Math.Max(0, lines.FindLastIndex(line => line.Start <= state.Caret)));

    public override Box LocalBounds => Box.Around(default, room);

    float LineHeight => TextLayout.LineHeight * CharacterSize;
    Vector2 Corner => new(-room.X / 2, Wraps ? room.Y / 2 : LineHeight / 2);

    public float WidthOf(ReadOnlySpan<char> text) => World.Fonts.WidthOf(text, 0, text.Length) * CharacterSize;

    float IRectContent.PreferredHeight(float width) => LineHeight;

    void IRectContent.Fit(Vector2 size)
    {
        room = size;
        LayOut();
    }

    internal void Show(FieldState now)
    {
        if (now == state)
            return;
        (state, lastMove) = (now, Clock.RealTime);
        LayOut();
    }

    /// <summary>The gap between two characters that is nearest to a point. Before the field it is one of those that are not seen.</summary>
    internal int PlaceAt(Vector2 point)
    {
        if (lines.Count == 0)
            return state.Text.Length;
        var line = lines[Math.Clamp((int)((Corner.Y - point.Y) / LineHeight), 0, lines.Count - 1)];
        var x = Turned(point.X - Corner.X, line);
        if (Wraps)
            return PlaceIn(line, x);
        return x < 0 ? EditedLine.Before(state.Text, line.Start) : PlaceIn((line.Start, state.Text.Length), x);
    }

    /// <summary>The place in the same column of a line above or below, also of one that is not seen.</summary>
    internal int PlaceBeside(int place, int step, float column) =>
        wrapped.Count == 0 ? place : PlaceIn(wrapped[Math.Clamp(LineOf(place) + step, 0, wrapped.Count - 1)], column);

    internal float ColumnOf(int place) => wrapped.Count == 0 ? 0 : WidthOf(wrapped[LineOf(place)].Start, place);

    int LineOf(int place) => wrapped.FindLastIndex(line => line.Start <= place);

    int PlaceIn((int Start, int End) line, float x)
    {
        // Behind the last character of a line that wraps, the caret already stands before the next one.
        var last = line.End < state.Text.Length && state.Text[line.End] != '\n' ? EditedLine.Before(state.Text, line.End) : line.End;
        for (int place = line.Start, next; place < last; place = next)
        {
            next = EditedLine.After(state.Text, place);
            var width = WidthOf(place, next);
            if (width > 0 && x < width / 2) // not within what is drawn as one
                return place;
            x -= width;
        }
        return last;
    }

    internal override void Draw(Painter painter)
    {
        var (from, to) = (Math.Min(state.Caret, state.Anchor), Math.Max(state.Caret, state.Anchor));
        for (var line = 0; line < lines.Count && state.IsEdited; line++)
        {
            Bar(painter, PlaceOf(from, line), PlaceOf(to, line), LineHeight, SelectionColour);
            var foot = new Vector2(0, -LineHeight / 2);
            Bar(painter, PlaceOf(state.Caret - state.Composing, line) + foot, PlaceOf(state.Caret, line) + foot, PenWidth, CaretColour);
        }
        picture ??= new(new(new(Shown, null, CharacterSize, TextAlignment.Left, 0, 1), World.Fonts), new(Colour.White, default, 0));
        painter.Draw(picture, Matrix3x2.CreateTranslation(Corner) * Place, Colour);
        if (state.IsEdited && from == to && (Clock.RealTime - lastMove) % (2 * Blink) < Blink && CaretPlace is var caret)
            Bar(painter, caret, caret + new Vector2(PenWidth, 0), LineHeight, CaretColour);
    }

    void Bar(Painter painter, Vector2 from, Vector2 to, float height, Colour colour)
    {
        if (from.X != to.X)
            painter.Draw(ink, Matrix3x2.CreateScale(new Vector2(Math.Abs(to.X - from.X), height) / ink.Bounds.Size) * Matrix3x2.CreateTranslation((from + to) / 2) * Place, colour);
    }

    Vector2 PlaceOf(int place, int line)
    {
        var (start, end) = line < lines.Count ? lines[line] : default;
        return Corner + new Vector2(Math.Min(room.X, Turned(WidthOf(start, Math.Clamp(place, start, end)), (start, end))), -(line + 0.5f) * LineHeight);
    }

    /// <summary>A Hebrew or Arabic name begins at the right end of its line.</summary>
    float Turned(float x, (int Start, int End) line) => RightToLeft.Fills(state.Text.AsSpan(line.Start..line.End)) ? WidthOf(line.Start, line.End) - x : x;

    float WidthOf(int from, int to) => World.Fonts.WidthOf(state.Text, from, to) * CharacterSize;

    void LayOut()
    {
        lines.Clear();
        wrapped.Clear();
        if (room.X <= 0)
            return;
        if (Wraps)
            Wrap();
        else
            Slide();
        var shown = string.Join('\n', lines.Select(line => state.Text[line.Start..line.End]));
        if (shown != Shown)
            (Shown, picture) = (shown, null);
    }

    // The first that is shown is a character here, and a line below.
    void Slide()
    {
        var text = state.Text;
        firstShown = Math.Min(firstShown, state.Caret);
        while (firstShown > 0 && WidthOf(EditedLine.Before(text, firstShown), text.Length) <= room.X)
            firstShown = EditedLine.Before(text, firstShown);
        while (WidthOf(firstShown, state.Caret) > room.X)
            firstShown = EditedLine.After(text, firstShown);
        lines.Add((firstShown, Math.Max(state.Caret, EndOfLine(firstShown))));
    }

    void Wrap()
    {
        var text = state.Text;
        do
        {
            var start = lines.Count == 0 ? 0 : lines[^1].End;
            if (lines.Count > 0 && text[start] == '\n')
                start++;
            var paragraphEnd = text.IndexOf('\n', start) is >= 0 and var feed ? feed : text.Length;
            var full = Math.Min(paragraphEnd, Math.Max(EndOfLine(start), EditedLine.After(text, start)));
            while (full < paragraphEnd && text[full] == ' ')
                full++; // blanks may hang over the edge
            var end = full;
            while (end > start && end < paragraphEnd && !MayBreak(text, end))
                end--;
            lines.Add((start, end > start ? end : full));
        }
        while (lines[^1].End < text.Length);
        wrapped.AddRange(lines);

        var (seen, caretLine) = (Math.Max(1, (int)(room.Y / LineHeight)), lines.FindLastIndex(line => line.Start <= state.Caret));
        firstShown = Math.Clamp(Math.Min(firstShown, lines.Count - seen), Math.Max(0, caretLine - seen + 1), caretLine);
        lines.RemoveRange(0, firstShown);
        if (lines.Count > seen)
            lines.RemoveRange(seen, lines.Count - seen);
    }

    int EndOfLine(int start)
    {
        var end = start;
        while (end < state.Text.Length && WidthOf(start, EditedLine.After(state.Text, end)) <= room.X)
            end = EditedLine.After(state.Text, end);
        return end;
    }

    static bool MayBreak(string text, int place) =>
        Rune.TryCreate(text[place - 1], out var before) && Rune.TryCreate(text[place], out var after) && LineBreaks.MayBreak(before, after);
}

/// <param name="Composing">So many characters before the caret are still being composed.</param>
readonly record struct FieldState(string Text, int Caret, int Anchor, int Composing, bool IsEdited);
