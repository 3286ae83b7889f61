using Newtonsoft.Json;

namespace Vexo.Persistence;

/// <summary>The form of profile files: every record whose class differs from its place's carries a type tag.</summary>
public sealed class JsonSerializor : ISerializor<string>
{
    static readonly JsonSerializerSettings settings = new()
    {
        ContractResolver = new StateResolver(),
        SerializationBinder = new RecordBinder(),
        TypeNameHandling = TypeNameHandling.Auto,
        Converters = [new ClassKeyConverter()],
        DateParseHandling = DateParseHandling.None, // a text that looks like a date stays a text
        CheckAdditionalContent = true,
    };

    public bool IndentSerialization { get; set; }

    public string Serialize(object? value)
    {
        var serializer = JsonSerializer.Create(settings);
        serializer.Formatting = IndentSerialization ? Formatting.Indented : Formatting.None;
        return JsonText.Write(serializer, value);
    }

    public void Serialize(object? value, TextWriter text) => JsonSerializer.Create(settings).Serialize(text, value);

    public TObject? Deserialize<TObject>(string serialData)
    {
        using var text = new StringReader(serialData);
        return Read<TObject>(text, $"{serialData.Length} characters, ");
    }

    /// <summary>Reads a text to its end and closes it.</summary>
    public TObject? Deserialize<TObject>(TextReader text)
    {
        using (text)
            return Read<TObject>(text, "");
    }

    static TObject? Read<TObject>(TextReader text, string length)
    {
        try
        {
            return JsonText.Read<TObject>(JsonSerializer.Create(settings), text);
        }
        catch (JsonException e)
        {
            // Whether it matters is up to the caller: an earlier text may do as well.
            Log.Warning($"Deserialization exception : Data : {length}{e.Message}");
            throw;
        }
    }
}
