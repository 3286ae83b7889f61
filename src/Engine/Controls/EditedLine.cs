using System.Globalization;

namespace Quillfen.Engine;

/// <summary>A line of text with a caret and a selection. Both keep to whole characters, also where one is made of several codes.</summary>
sealed class EditedLine
{
    public string Text { get; private set; } = "";

    /// <summary>Places in the text. What lies between the two is selected.</summary>
    public int Caret { get; private set; }
    public int Anchor { get; private set; }

    /// <summary>How far from the left the caret wants to be in whichever line it goes through; null once it has moved sideways.</summary>
    public float? Column { get; private set; }

    public int Start => Math.Min(Caret, Anchor);
    public int End => Math.Max(Caret, Anchor);
    public string Selected => Text[Start..End];

    public static int After(string text, int place) => place + StringInfo.GetNextTextElementLength(text, place);
    public static int Before(string text, int place) => StringInfo.ParseCombiningCharacters(text).LastOrDefault(start => start < place);

    public int After(int place) => After(Text, place);
    public int Before(int place) => Before(Text, place);

    public void MoveTo(int place, bool selects = false, float? column = null)
    {
        (Caret, Column) = (place, column);
        if (!selects)
            Anchor = place;
    }

    public void SelectAll() => (Anchor, Caret, Column) = (0, Text.Length, null);

    /// <summary>Puts text in the place of the selection, as much of it as the limit of characters leaves room for; 0 is no limit.</summary>
    public void Replace(string typed, int limit = 0)
    {
        var (head, tail) = (Text[..Start], Text[End..]);
        var room = limit == 0 ? int.MaxValue : limit - new StringInfo(head + tail).LengthInTextElements;
        if (new StringInfo(typed) is var characters && characters.LengthInTextElements > room)
            typed = room > 0 ? characters.SubstringByTextElements(0, room) : "";
        Text = head + typed + tail;
        MoveTo(head.Length + typed.Length);
    }

    /// <summary>Removes the selection, or else all between the caret and this place.</summary>
    public void Erase(int place)
    {
        if (Start == End)
            Caret = place;
        Replace("");
    }
}
