using Newtonsoft.Json;
using Newtonsoft.Json.Serialization;

namespace Vexo.Persistence;

/// <summary>Lets a type tag name the project's own records only.</summary>
sealed class RecordBinder : ISerializationBinder
{
    public Type BindToType(string? assemblyName, string typeName) =>
        RecordRegister.Records.Find($"{typeName}, {assemblyName}")
        ?? throw new JsonSerializationException("The type tag names none of our records.");

    public void BindToName(Type serializedType, out string? assemblyName, out string? typeName)
    {
        assemblyName = null; // the name holds it
        typeName = RecordRegister.Records.NameOf(serializedType);
    }
}
