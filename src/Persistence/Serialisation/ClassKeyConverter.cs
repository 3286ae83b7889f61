using System.Collections;
using Newtonsoft.Json;

namespace Vexo.Persistence;

/// <summary>Dictionaries whose keys are classes. An entry whose class this release does not know is left out.</summary>
sealed class ClassKeyConverter : JsonConverter
{
    public override bool CanConvert(Type objectType) =>
        objectType.IsGenericType
        && objectType.GetGenericTypeDefinition() == typeof(Dictionary<,>)
        && objectType.GenericTypeArguments[0] == typeof(Type);

    public override void WriteJson(JsonWriter writer, object? value, JsonSerializer serializer)
    {
        var valueType = value!.GetType().GenericTypeArguments[1];
        writer.WriteStartObject();
        foreach (DictionaryEntry entry in (IDictionary)value)
        {
            writer.WritePropertyName(RecordRegister.Keys.NameOf((Type)entry.Key));
            serializer.Serialize(writer, entry.Value, valueType);
        }
        writer.WriteEndObject();
    }

    public override object? ReadJson(JsonReader reader, Type objectType, object? existingValue, JsonSerializer serializer)
    {
        if (reader.TokenType == JsonToken.Null)
            return null;
        var entries = (IDictionary)(existingValue ?? Activator.CreateInstance(objectType)!);
        while (reader.Read() && reader.TokenType == JsonToken.PropertyName)
        {
            var key = RecordRegister.Keys.Find((string)reader.Value!);
            reader.Read();
            if (key == null)
                reader.Skip();
            else
                entries[key] = serializer.Deserialize(reader, objectType.GenericTypeArguments[1]);
        }
        return entries;
    }
}
