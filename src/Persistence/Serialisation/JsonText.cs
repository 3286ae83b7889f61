using System.Globalization;
using Newtonsoft.Json;

namespace Vexo.Persistence;

/// <summary>Writing and reading one whole JSON text.</summary>
static class JsonText
{
    public static string Write(JsonSerializer serializer, object? value)
    {
        using var text = new StringWriter(CultureInfo.InvariantCulture);
        serializer.Serialize(text, value);
        return text.ToString();
    }

    /// <summary>
    /// Reads a text to its end. Texts can hold sign-ins, and the library's messages quote what they stumble over:
    /// a failure tells its kind and its place only.
    /// </summary>
    public static T? Read<T>(JsonSerializer serializer, TextReader text)
    {
        using var reader = new JsonTextReader(text);
        try
        {
            return serializer.Deserialize<T>(reader);
        }
        catch (Exception e) when (e is not IOException)
        {
            var cause = e.GetBaseException().GetType().Name;
            throw new JsonSerializationException($"{cause} at \"{reader.Path}\", line {reader.LineNumber}, position {reader.LinePosition}.");
        }
    }
}
