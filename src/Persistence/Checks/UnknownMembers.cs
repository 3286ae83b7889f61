using Newtonsoft.Json;
using Newtonsoft.Json.Linq;

namespace Vexo.Persistence;

/// <summary>Finds what a stored text holds and its next writing would not: a misspelt member, or one of a newer release.</summary>
static class UnknownMembers
{
    /// <summary>The place of the first one; null when all was understood.</summary>
    public static string? Find(string stored, string writtenAgain)
    {
        try
        {
            return Find(Parse(stored), Parse(writtenAgain));
        }
        catch (JsonReaderException twice)
        {
            return twice.Path;
        }
    }

    static string? Find(JToken stored, JToken? kept) => stored switch
    {
        _ when kept == null || stored.HasValues && kept.Type != stored.Type => stored.Path,
        JObject record => record.Properties().Where(static member => member.Name != "$type")
            .Select(member => Find(member.Value, kept[member.Name])).FirstOrDefault(static place => place != null),
        JArray items => items.Select((item, i) => Find(item, kept.ElementAtOrDefault(i))).FirstOrDefault(static place => place != null),
        // The library cuts a number down to the size of an enum without a word.
        { Type: JTokenType.Integer } when kept.Type == JTokenType.Integer && !JToken.DeepEquals(stored, kept) => stored.Path,
        _ => null,
    };

    static JToken Parse(string text)
    {
        using var reader = new JsonTextReader(new StringReader(text)) { DateParseHandling = DateParseHandling.None };
        return JToken.Load(reader, new() { DuplicatePropertyNameHandling = DuplicatePropertyNameHandling.Error });
    }
}
