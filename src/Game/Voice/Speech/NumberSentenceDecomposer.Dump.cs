namespace Vexo.NumberSentenceToSpeech;

// What a sentence is made of, for developers.
public sealed partial class NumberSentenceDecomposer
{
    /// <summary>{"5","PLUS","7"}</summary>
    public static string DumpOperation(IEnumerable<string> words) => "{" + string.Join(",", words.Select(static word => $"\"{word}\"")) + "}";

    public static string DumpNumberInfoListAsPaths(List<NumberInfo> words) => DumpOperation(words.Select(static word => word.Path));

    /// <summary>300(LIAISON) | 45(WIN) | </summary>
    public static string DumpNumberInfoListAsNameAndOption(List<NumberInfo> words) =>
        string.Concat(words.Select(static word => $"{word.Name}({word.Option}) | "));

    /// <summary>Source text that makes the list again.</summary>
    public static string DumpNumberInfoListAsCode(List<NumberInfo> words) =>
        $"new List<NumberInfo> {{ {string.Join(", ", words.Select(static word => $"new(\"{word.Name}\", Option.{word.Option})"))} }}";
}
