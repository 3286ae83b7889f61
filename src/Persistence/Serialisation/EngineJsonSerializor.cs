using System.Collections;
using System.Reflection;
using Newtonsoft.Json;
using Newtonsoft.Json.Linq;
using Newtonsoft.Json.Serialization;

namespace Vexo.Persistence;

/// <summary>
/// The form of the app-wide file: plain fields, without dictionaries. Where a field can hold records of several classes,
/// each is tagged with its own; a record of a class that this release does not know reads as nothing.
/// </summary>
public sealed class EngineJsonSerializor : ISerializor<string>
{
    static readonly JsonSerializerSettings settings = new()
    {
        ContractResolver = new FieldResolver(),
        MetadataPropertyHandling = MetadataPropertyHandling.Ignore,
        DateParseHandling = DateParseHandling.None,
        CheckAdditionalContent = true,
    };

    public string Serialize(object? value) => JsonText.Write(JsonSerializer.Create(settings), value);

    public TObject? Deserialize<TObject>(string serialData)
    {
        using var text = new StringReader(serialData);
        return JsonText.Read<TObject>(JsonSerializer.Create(settings), text);
    }

    sealed class FieldResolver : StateResolver
    {
        static readonly TypedReferenceConverter typedReference = new();

        protected override MemberInfo? StateOf(FieldInfo field) =>
            field.IsDefined(typeof(NonSerializedAttribute)) || field.FieldType.IsAssignableTo(typeof(IDictionary)) || base.StateOf(field) is not FieldInfo ? null : field;

        protected override JsonProperty CreateProperty(MemberInfo member, MemberSerialization memberSerialization)
        {
            var property = base.CreateProperty(member, memberSerialization);
            property.Ignored = false; // what the JSON library leaves out may be just what this form stores
            var type = property.PropertyType!;
            if (IsOpen(type))
                property.Converter = typedReference;
            else if (type.IsGenericType && type.GetGenericTypeDefinition() == typeof(List<>) && IsOpen(type.GenericTypeArguments[0]))
                property.ItemConverter = typedReference;
            return property;
        }

        protected override JsonObjectContract CreateObjectContract(Type objectType)
        {
            var contract = base.CreateObjectContract(objectType);
            if (objectType.IsAssignableTo(typeof(IEngineJsonHooks)))
            {
                contract.OnSerializingCallbacks.Add(static (record, _) => ((IEngineJsonHooks)record).BeforeSerialize());
                contract.OnDeserializedCallbacks.Add(static (record, _) => ((IEngineJsonHooks)record).AfterDeserialize());
            }
            return contract;
        }

        static bool IsOpen(Type type) => type == typeof(object) || type.IsInterface || type.IsAbstract && !type.IsArray;
    }

    sealed class TypedReferenceConverter : JsonConverter
    {
        const string Tag = "$type";

        public override bool CanConvert(Type objectType) => true;

        public override void WriteJson(JsonWriter writer, object? value, JsonSerializer serializer)
        {
            var written = value == null ? JValue.CreateNull() : JToken.FromObject(value, serializer);
            if (written is JObject record)
                record.AddFirst(new JProperty(Tag, RecordRegister.Records.NameOf(value!.GetType())));
            written.WriteTo(writer);
        }

        public override object? ReadJson(JsonReader reader, Type objectType, object? existingValue, JsonSerializer serializer)
        {
            if (JToken.Load(reader) is not JObject record)
                return reader.Value;
            var type = RecordRegister.Records.Find((string?)record[Tag] ?? "");
            return type != null && type.IsAssignableTo(objectType) ? record.ToObject(type, serializer) : null;
        }
    }
}

/// <summary>A record that has something to do before the engine's JSON form is written, and after it was read.</summary>
public interface IEngineJsonHooks
{
    void BeforeSerialize();
    void AfterDeserialize();
}
