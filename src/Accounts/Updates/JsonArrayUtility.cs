/*
 * Converts between lists and bare JSON arrays through Newtonsoft.Json.
 */
using Newtonsoft.Json;

namespace Quillfen.AccountServices.AppVersion.JsonArrayUtility;

/// <summary>Lists as bare JSON arrays.</summary>
public static class JsonArrayUtility
{
    /// <summary>
    /// An empty array gives an empty list, but the JSON text null parses to no list and ends in the
    /// exception.
    /// </summary>
    public static List<T> FromJsonArray<T>(string json) => JsonConvert.DeserializeObject<List<T>>(json) ?? throw new JsonSerializationException("The text holds no list.");

    public static string ToJsonArray<T>(List<T> items, bool prettyPrint = false) => JsonConvert.SerializeObject(items, prettyPrint ? Formatting.Indented : Formatting.None);
}
