using Newtonsoft.Json;
using Newtonsoft.Json.Linq;
using Zumlo.CloudStorage.Models;

namespace Zumlo.CloudStorage.Utilities;

/// <summary>Reads the storage server's answers. No failure quotes them: they hold signed addresses and children's games.</summary>
static class Answers
{
    static readonly JsonSerializerSettings settings = new()
    {
        Converters = [new ReadResultConverter(), new UpdateResultConverter(), new ListResultConverter(), new MetadataResultConverter(), new SasResultConverter()],
        DateParseHandling = DateParseHandling.None, // a date must reach the comparison as it was written, with its zone
        CheckAdditionalContent = true,
    };

    public static T Read<T>(string text) => JsonConvert.DeserializeObject<T>(text, settings) ?? throw new JsonSerializationException("The answer is empty.");
}

/// <summary>Reads one kind of answer. Members are found in any letter case.</summary>
public abstract class AnswerConverter<T> : JsonConverter where T : class
{
    public override bool CanConvert(Type objectType) => objectType == typeof(T);

    public override object ReadJson(JsonReader reader, Type objectType, object? existingValue, JsonSerializer serializer) => Read(JObject.Load(reader));

    public override void WriteJson(JsonWriter writer, object? value, JsonSerializer serializer) => throw new NotImplementedException("Answers are only read.");

    protected abstract T Read(JObject answer);

    protected static JToken? Find(JObject answer, string name) =>
        answer.Properties().FirstOrDefault(member => member.Name.Equals(name, StringComparison.OrdinalIgnoreCase))?.Value;

    protected static JToken Member(JObject answer, string name) => Find(answer, name) ?? throw new JsonSerializationException($"The answer has no \"{name}\".");

    protected static IEnumerable<JProperty> Entries(JToken value) =>
        (value as JObject)?.Properties() ?? throw new JsonSerializationException($"\"{value.Path}\" of the answer is no object.");

    protected static Dictionary<string, string> Metadata(JObject answer) =>
        Entries(Member(answer, "metadata")).ToDictionary(static entry => entry.Name.ToLowerInvariant(), static entry => entry.Value.ToString());
}

public sealed class ReadResultConverter : AnswerConverter<ReadResult>
{
    protected override ReadResult Read(JObject answer)
    {
        var file = Member(answer, "file") is { Type: JTokenType.String } text
            ? Convert.FromBase64String(text.ToString())
            : throw new JsonSerializationException("The answer's file is no text.");
        Log.Info($"Read a file of {file.Length} bytes in an answer with {string.Join(", ", answer.Properties().Select(static member => member.Name))}");
        return new() { File = file, Metadata = Metadata(answer) };
    }
}

public sealed class UpdateResultConverter : AnswerConverter<UpdateResult>
{
    protected override UpdateResult Read(JObject answer) => new() { PathToResource = Member(answer, "pathtoresource").ToString(), Metadata = Metadata(answer) };
}

/// <summary>Paths come in lower case; the keys of their metadata stay as the server wrote them.</summary>
public sealed class ListResultConverter : AnswerConverter<MetadataListResult>
{
    protected override MetadataListResult Read(JObject answer) => new()
    {
        Inventory = Entries(Member(answer, "inventory")).ToDictionary(
            static file => file.Name.ToLowerInvariant(),
            static file => new MetadataResult { Metadata = Entries(file.Value).ToDictionary(static entry => entry.Name, static entry => entry.Value.ToString()) }),
    };
}

sealed class MetadataResultConverter : AnswerConverter<MetadataResult>
{
    protected override MetadataResult Read(JObject answer)
    {
        var result = new MetadataResult();
        foreach (var entry in answer.Properties())
            result.Metadata[entry.Name.ToLowerInvariant()] = entry.Value.ToString();
        return result;
    }
}

sealed class SasResultConverter : AnswerConverter<SasResult>
{
    protected override SasResult Read(JObject answer) =>
        new() { Token = Uri.TryCreate(Find(answer, "token")?.ToString(), UriKind.Absolute, out var address) ? address : null };
}
