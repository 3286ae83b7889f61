using System.Reflection;

namespace Vexo.Core;

/// <summary>Questions about the ancestors of a class. The class of all objects counts as none.</summary>
public static class TypeUtils
{
    public static bool Extends(this Type type, Type baseType) => Ancestors(type).Contains(baseType);

    public static bool ExtendsGeneric(this Type type, Type baseGenericType) =>
        Ancestors(type).Any(ancestor => (ancestor.IsGenericType ? ancestor.GetGenericTypeDefinition() : ancestor) == baseGenericType);

    /// <summary>Finds also what a parent class keeps private, up to and including <paramref name="topParent"/>.</summary>
    public static FieldInfo? GetField(this Type type, string name, BindingFlags flags, bool includeParents, Type? topParent = null) =>
        Search(type, includeParents ? topParent : type, at => at.GetField(name, flags));

    public static PropertyInfo? GetProperty(this Type type, string name, BindingFlags flags, bool includeParents, Type? topParent = null) =>
        Search(type, includeParents ? topParent : type, at => at.GetProperty(name, flags));

    static T? Search<T>(Type? type, Type? last, Func<Type, T?> find) where T : MemberInfo =>
        type == null ? null : find(type) ?? (type == last ? null : Search(type.BaseType, last, find));

    static IEnumerable<Type> Ancestors(Type type)
    {
        for (var at = type.BaseType; at != null && at != typeof(object); at = at.BaseType)
            yield return at;
    }
}
