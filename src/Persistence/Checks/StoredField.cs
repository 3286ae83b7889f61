using System.Collections.Concurrent;
using System.Reflection;
using Newtonsoft.Json;

namespace Vexo.Persistence;

/// <summary>What its declaration says of a field of a record: its range, and whether it or its items may be null.</summary>
sealed record StoredField(FieldInfo Info, WithinAttribute? Range, NullabilityInfo Nullability)
{
    const BindingFlags Own = BindingFlags.Instance | BindingFlags.Public | BindingFlags.NonPublic | BindingFlags.DeclaredOnly;

    static readonly ConcurrentDictionary<Type, StoredField[]> known = new();

    public static StoredField[] Of(Type record) => known.GetOrAdd(record, static type => [.. Read(type)]);

    static IEnumerable<StoredField> Read(Type record)
    {
        var nullability = new NullabilityInfoContext();
        for (var type = record; type != null; type = type.BaseType)
            foreach (var field in type.GetFields(Own))
                if (!field.IsDefined(typeof(NonSerializedAttribute)) && !field.IsDefined(typeof(JsonIgnoreAttribute)))
                    yield return new(field, field.GetCustomAttribute<WithinAttribute>(), nullability.Create(field));
    }
}
