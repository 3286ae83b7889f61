using System.Globalization;

namespace Quillfen.Engine;

/// <summary>Writes out the short forms of the content's table: {a,b} and {1..4} stand for each of their values.</summary>
static class Braces
{
    /// <summary>Every name that is meant, with its files in order.</summary>
    public static IEnumerable<(string Name, List<string> Files)> Expand(string name, string files)
    {
        var braces = new List<Brace>();
        for (var at = 0; Next(name, at) is { } brace; at = brace.End)
            if (!braces.Exists(known => known.Text == brace.Text))
                braces.Add(brace);

        var chosen = new int[braces.Count];
        do
        {
            var all = new List<string>();
            foreach (var file in files.Split("; "))
                Fill(file, all);
            yield return (Named(), all);
        }
        while (NextChoice());

        string Named()
        {
            var filled = name;
            for (var i = 0; i < chosen.Length; i++)
                filled = filled.Replace(braces[i].Text, braces[i].Values[chosen[i]], StringComparison.Ordinal);
            return filled;
        }

        // A brace that has a partner in the name takes its value; any other lists files in order.
        void Fill(string file, List<string> all)
        {
            if (Next(file, 0) is not { } brace)
            {
                all.Add(file);
                return;
            }
            var partner = braces.FindIndex(other => other.Text == brace.Text);
            if (partner < 0)
                partner = braces.FindIndex(other => other.Values.Length == brace.Values.Length);
            for (var i = 0; i < brace.Values.Length; i++)
                if (partner < 0 || i == chosen[partner])
                    Fill(file[..brace.Start] + brace.Values[i] + file[brace.End..], all);
        }

        bool NextChoice()
        {
            for (var i = chosen.Length - 1; i >= 0; i--)
            {
                if (++chosen[i] < braces[i].Values.Length)
                    return true;
                chosen[i] = 0;
            }
            return false;
        }
    }

    static Brace? Next(string text, int from)
    {
        var start = text.IndexOf('{', from);
        if (start < 0)
            return null;
        var end = text.IndexOf('}', start) + 1;
        var inner = text[(start + 1)..(end - 1)];
        var dots = inner.IndexOf("..", StringComparison.Ordinal);
        if (dots < 0)
            return new(start, end, text[start..end], inner.Split(','));
        var first = int.Parse(inner[..dots], CultureInfo.InvariantCulture);
        var last = int.Parse(inner[(dots + 2)..], CultureInfo.InvariantCulture);
        return new(start, end, text[start..end], [.. Enumerable.Range(first, last - first + 1).Select(static i => i.ToString(CultureInfo.InvariantCulture))]);
    }

    sealed record Brace(int Start, int End, string Text, string[] Values);
}
