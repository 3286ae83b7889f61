using System.Globalization;
using Newtonsoft.Json;
using Newtonsoft.Json.Linq;

namespace Quillfen.Tallyvale.Tests;

/// <summary>One bad value for one member, in all records of a saved game that have the same members.</summary>
/// <param name="Places">The paths of that member, or of the items of a list.</param>
/// <param name="Value">A JSON text, or one of the two constants.</param>
sealed record Damage(string[] Places, string Value)
{
    public const string Absent = "absent", Misspelt = "misspelt";

    // The small ones find the last member of an enum, which often stands for none, and the end of a table.
    static readonly string[] numbers =
    [
        "-9223372036854775808", "-2147483648", .. Enumerable.Range(-1, 15).Select(static small => small.ToString(CultureInfo.InvariantCulture)),
        "40", "1000000", "99999999", "2147483647", "9223372036854775807", "NaN", "\"text\"",
    ];

    static readonly string[] texts =
        ["[]", "\"\"", "\"0001-01-01T00:00:00\"", "\"9999-12-31T23:59:59\"", $"\"{TimeSpan.MinValue}\"", $"\"{TimeSpan.MaxValue}\""];

    public static IEnumerable<Damage> All(JObject saved) =>
        from token in saved.Descendants()
        where token is not JProperty
        group token by KindOf(token) into kind
        let places = kind.Select(static token => token.Path).ToArray()
        from value in ValuesFor(kind.First())
        select new Damage(places, value);

    /// <summary>Dates stay the texts that they are.</summary>
    public static JToken Parse(string text) => JToken.Load(new JsonTextReader(new StringReader(text)) { DateParseHandling = DateParseHandling.None });

    public static string Apply(JObject saved, params IEnumerable<Damage> damages)
    {
        var spoilt = saved.DeepClone();
        foreach (var damage in damages)
            foreach (var token in damage.Places.Select(spoilt.SelectToken).OfType<JToken>().ToList())
                if (damage.Value == Absent)
                    token.Parent!.Remove();
                else if (damage.Value == Misspelt)
                    token.Parent!.Replace(new JProperty(((JProperty)token.Parent).Name + "x", token));
                else
                    token.Replace(Parse(damage.Value));
        return spoilt.ToString(Formatting.None);
    }

    public float? Number => float.TryParse(Value, CultureInfo.InvariantCulture, out var number) ? number : null;

    /// <summary>Whether a game that was read has this very value.</summary>
    public bool IsIn(JToken read) => Value is not (Absent or Misspelt) && Places.Select(read.SelectToken).All(token =>
        token is { Type: JTokenType.Integer or JTokenType.Float } ? (float)token == Number : JToken.DeepEquals(token, Parse(Value)));

    public override string ToString() => $"{Places[0]} = {Value}";

    static string KindOf(JToken token) => token.Parent is JProperty member
        ? $"{member.Name} among {string.Join(' ', ((JObject)member.Parent!).Properties().Select(static one => one.Name))}"
        : $"item of {KindOf(token.Parent!)}";

    static string[] ValuesFor(JToken token) =>
    [
        "null",
        .. token.Parent is JProperty ? [Absent, Misspelt] : Array.Empty<string>(),
        .. token.Type switch
        {
            JTokenType.Integer or JTokenType.Float => numbers,
            JTokenType.Boolean => [(bool)token ? "false" : "true", "\"text\""],
            JTokenType.Array => ["[]", "3"],
            JTokenType.Object => ["3"],
            _ => texts,
        },
    ];
}
