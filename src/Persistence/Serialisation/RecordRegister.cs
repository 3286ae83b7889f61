using Zumlo.Profiles;

namespace Vexo.Persistence;

/// <summary>
/// The classes that stored texts may name. A text can come from outside, so nothing but what stands here is ever built from one.
/// Each project enters its classes before the first file is read; entering them again changes nothing.
/// </summary>
public static class RecordRegister
{
    /// <summary>Classes whose records are stored with a type tag.</summary>
    public static TypeNames Records { get; } = new();

    /// <summary>Classes that only serve as keys of a dictionary; no text can build them.</summary>
    public static TypeNames Keys { get; } = new();

    static readonly Dictionary<string, Type> places = [];

    static RecordRegister()
    {
        Records.Enter("Quillfen.Persistence", typeof(FileBaseDataStorage.StringWrapper), typeof(ProfileManagerState));
        Expect<ProfileManagerState>(ProfileManagerStorer.storageKey);
    }

    /// <summary>Under these keys a storage holds a T. A file with anything else there is damaged, and so is one with a checked T elsewhere.</summary>
    public static void Expect<T>(params ReadOnlySpan<string> keys)
    {
        foreach (var key in keys)
            places[key] = typeof(T);
    }

    internal static bool Fits(string key, object? value) =>
        places.TryGetValue(key, out var expected) ? expected.IsInstanceOfType(value) : value is not ICheckedRecord || !places.ContainsValue(value.GetType());
}

/// <summary>Classes and the names that stand for them in stored texts: "Namespace.Outer+Inner, Assembly".</summary>
public sealed class TypeNames
{
    readonly Dictionary<string, Type> types = [];
    readonly Dictionary<Type, string> names = [];

    /// <param name="assembly">The name in the texts, whatever the file is called that holds the classes now.</param>
    /// <param name="entered">The classes; their own names and namespaces become part of every save.</param>
    public void Enter(string assembly, params ReadOnlySpan<Type> entered)
    {
        foreach (var type in entered)
        {
            var name = $"{type.FullName}, {assembly}";
            if (types.TryGetValue(name, out var other) && other != type)
                throw new ArgumentException($"\"{name}\" already stands for {other.AssemblyQualifiedName}.", nameof(entered));
            types[name] = type;
            names[type] = name;
        }
    }

    public Type? Find(string name) => types.GetValueOrDefault(name);

    public string NameOf(Type type) => names.GetValueOrDefault(type)
        ?? throw new InvalidOperationException($"{type} has no name in stored texts. Enter it in the {nameof(RecordRegister)} first.");
}
