using System.Reflection;
using System.Runtime.CompilerServices;
using Newtonsoft.Json;
using Newtonsoft.Json.Serialization;

namespace Vexo.Persistence;

/// <summary>What is stored of a record: the fields that hold its state, public or not, and nothing that is computed from them.</summary>
class StateResolver : DefaultContractResolver
{
    const BindingFlags Own = BindingFlags.Instance | BindingFlags.Public | BindingFlags.NonPublic | BindingFlags.DeclaredOnly;

    protected override List<MemberInfo> GetSerializableMembers(Type objectType)
    {
        var members = new List<MemberInfo>();
        for (var type = objectType; type != null && type != typeof(object); type = type.BaseType)
            members.InsertRange(0, type.GetFields(Own).Select(StateOf).OfType<MemberInfo>());
        return members;
    }

    protected override JsonProperty CreateProperty(MemberInfo member, MemberSerialization memberSerialization)
    {
        var property = base.CreateProperty(member, memberSerialization);
        property.Readable = true;
        property.Writable = member is FieldInfo { IsInitOnly: false } or PropertyInfo { SetMethod: not null };
        return property;
    }

    /// <summary>The member that a field is stored as, or nothing.</summary>
    protected virtual MemberInfo? StateOf(FieldInfo field)
    {
        if (!field.IsDefined(typeof(CompilerGeneratedAttribute)))
            return field;
        // An automatic property hides its field as "<Name>k__BackingField"; events and captured parameters have no property.
        var name = field.Name[(field.Name.IndexOf('<') + 1)..].Split('>')[0];
        return field.DeclaringType!.GetProperty(name, Own);
    }
}
