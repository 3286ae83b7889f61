/*
 * Finds by reflection the managers, bundles, parsers and plugins that the loaded assemblies
 * define, and works out which types and members can be localized. Extending and Implementing
 * search the assemblies that KnowsLocalization lets through, and ByName sorts the finds. The lists
 * are made on first use and then kept, so types from assemblies loaded later do not show up. A
 * type gets into LocalizableTypes because a manager for it exists; GetLocalizableFields builds on
 * that and caches its answer per type.
 */
using System.Collections;
using System.Reflection;
using Vexo.Core;

namespace Vexo.Glocalization;

/// <summary>Tells which plugins the program has, and which members of a component can be localized.</summary>
public static class GlocalizationUtils
{
    /// <summary>
    /// Takes in the private members of a type itself; reflection leaves out private ones declared
    /// in its base classes.
    /// </summary>
    internal const BindingFlags AnyInstanceMember = BindingFlags.Instance | BindingFlags.Public | BindingFlags.NonPublic;

    static readonly Dictionary<Type, string[]> localizableComponentFieldMap = [];

    public static IReadOnlyList<Type> ExcludedLocalizableComponentTypes { get; } = [typeof(Localizer)];
    public static IReadOnlyList<string> ExcludedLocalizableFieldAndPropertyNames { get; } = ["name", "tag", "sortingLayerName"];

    public static IReadOnlyList<Type> LocalizablePluginTypes => field ??= ByName(Implementing<ILocalizationPlugin>().Where(static type => Derives(type, typeof(Component))));
    public static IReadOnlyList<Type> LocalizableManagerTypes => field ??= ByName(Extending(typeof(LocalizationTypeManager<>)));
    /// <summary>
    /// Read off the base classes of the managers: one that extends LocalizationTypeManager with
    /// string as T puts String in this list.
    /// </summary>
    public static IReadOnlyList<Type> LocalizableTypes => field ??= ByName(LocalizableManagerTypes.Select(ResourceTypeOf).OfType<Type>());
    public static IReadOnlyList<Type> LocalizableBundleTypes => field ??= ByName(Extending(typeof(LocalizationBundle<>)));
    public static IReadOnlyList<Type> SupportedLocalizationBundleParserTypes => field ??= ByName(Implementing<ILocalizationBundleParser>());

    /// <summary>
    /// Made to be asked for their types and formats, and kept so that queries do not create them
    /// again.
    /// </summary>
    static ILocalizationBundleParser[] Parsers => field ??= [.. InstantiateLocalizationBundleParsers()];

    /// <summary>
    /// The query is lazy, so each walk over the result creates new managers. Their types need a
    /// public constructor without parameters.
    /// </summary>
    public static IEnumerable<ILocalizationTypeManager> InstantiateLocalizationTypeManagers() =>
        LocalizableManagerTypes.Select(Activator.CreateInstance).Cast<ILocalizationTypeManager>();

    public static IEnumerable<ILocalizationBundleParser> InstantiateLocalizationBundleParsers() =>
        SupportedLocalizationBundleParserTypes.Select(Activator.CreateInstance).Cast<ILocalizationBundleParser>();

    /// <summary>
    /// Goes by the short name, so "String" finds the string type if a manager for it exists; null
    /// if none matches.
    /// </summary>
    public static Type? GetLocalizationType(string localizationTypeName) => LocalizableTypes.FirstOrDefault(type => type.Name == localizationTypeName);
    public static Type? GetLocalizationManagerType(Type localizationType) => LocalizableManagerTypes.FirstOrDefault(type => ResourceTypeOf(type) == localizationType);
    public static Type? GetLocalizationBundleType(Type localizationType) => LocalizableBundleTypes.FirstOrDefault(type => ResourceTypeOf(type) == localizationType);
    public static Type? GetLocalizationBundleType(string localizationTypeName) => GetLocalizationType(localizationTypeName) is { } type ? GetLocalizationBundleType(type) : null;

    public static IReadOnlyList<string> GetSupportedExternalBundleFormats(Type localizationType) =>
        [.. Parsers.Where(parser => parser.LocalizationType == localizationType).Select(static parser => parser.ExternalBundleFormat)];

    public static Type GetSupportedExternalBundleType(string externalBundleFormat)
    {
        if (Array.Find(Parsers, parser => parser.ExternalBundleFormat == externalBundleFormat) is { } found)
            return found.ExternalBundleType;
        var complaint = $"External bundle format '{externalBundleFormat}' is not supported";
        Log.Info(complaint);
        throw new KeyNotFoundException(complaint);
    }

    /// <summary>
    /// GetInterfaces does not list the type itself, so asking whether ILocalizable implements
    /// ILocalizable gives false.
    /// </summary>
    public static bool Implements(Type type, Type interfaze) => type.GetInterfaces().Contains(interfaze);
    public static bool Derives(Type type, Type baseType) => type.IsSubclassOf(baseType);

    /// <summary>Whether it is an array or a list of localizable objects.</summary>
    public static bool IsEnumerableLocalizable(Type type)
    {
        // An array gives its element type, a generic IList its first type argument, anything else
        // null. The element must implement ILocalizable itself, so an array or list of strings
        // gives false even when String is in LocalizableTypes.
        var element = type.IsArray ? type.GetElementType() : type.IsGenericType && Implements(type, typeof(IList)) ? type.GenericTypeArguments[0] : null;
        return element != null && Implements(element, typeof(ILocalizable));
    }

    public static bool IsLocalizable(Type type) => Implements(type, typeof(ILocalizable)) || LocalizableTypes.Contains(type);
    public static bool IsExcludedField(string field) => ExcludedLocalizableFieldAndPropertyNames.Contains(field);
    public static bool IsExcludedLocalizableComponentType(Type componentType) => ExcludedLocalizableComponentTypes.Contains(componentType);
    public static bool IsLocalizableHodlerType(Type type) => Derives(type, typeof(Component)) || Implements(type, typeof(ILocalizable));

    /// <summary>Names of the members that a localizer could write: fields first, then properties.</summary>
    public static IReadOnlyList<string> GetLocalizableFields(Type type)
    {
        if (localizableComponentFieldMap.TryGetValue(type, out var known))
            return known;
        if (!IsLocalizableHodlerType(type))
            throw new ArgumentException($"The given type {type.Name} is not of type Component nor ILocalizable");
        // The compiler's own fields, behind properties and constructor parameters, begin with an angle bracket.
        var fields = type.GetFields(AnyInstanceMember).Where(static one => !one.Name.Contains("m_") && one.Name[0] != '<' && IsLocalizable(one.FieldType));
        var properties = type.GetProperties(AnyInstanceMember).Where(static one => IsLocalizable(one.PropertyType));
        // Distinct keeps the first of equal names, so fields stay ahead of properties. With a
        // manager for strings, a component with a string field "title" and string properties
        // "text" and "name" gives "title" and "text", as "name" is excluded.
        return localizableComponentFieldMap[type] = [.. fields.Concat<MemberInfo>(properties).Select(static one => one.Name).Where(static name => !IsExcludedField(name)).Distinct()];
    }

    public static IEnumerable<Component> GetLocalizableComponents(SceneObject localizable) =>
        localizable.Components.Where(static component => GetLocalizableFields(component.GetType()).Count > 0);

    /// <summary>Whether the locale would be its own base if it were built on the other one.</summary>
    public static bool HasCircularDependencies(Glocale locale, Glocale? potentialBaseLocale) => potentialBaseLocale?.Chain.Contains(locale) ?? false;

    /// <summary>
    /// Looks at the direct base class alone. If that is not generic the result is null, which
    /// LocalizableTypes drops and the lookups by type do not match.
    /// </summary>
    static Type? ResourceTypeOf(Type type) => type.BaseType?.GenericTypeArguments.FirstOrDefault();

    /// <summary>
    /// Discovery order depends on which assembly was loaded first; sorting settles which match a
    /// lookup meets first, except between equal names.
    /// </summary>
    static Type[] ByName(IEnumerable<Type> types) => [.. types.OrderBy(static type => type.Name, StringComparer.Ordinal)];

    static IEnumerable<Type> Implementing<T>() => AppDomain.CurrentDomain.GetAllTypesImplementing(typeof(T), KnowsLocalization).Where(static type => !type.IsAbstract);
    static Type[] Extending(Type generic) => AppDomain.CurrentDomain.GetAllTypesExtendingGeneric(generic, KnowsLocalization);

    // PERF: listing the types of all libraries would load them.
    static bool KnowsLocalization(Assembly assembly)
    {
        // Reads the names in the assembly's own reference list without loading what they stand
        // for. Just direct references count, compared by full name.
        var own = typeof(GlocalizationUtils).Assembly;
        return assembly == own || Array.Exists(assembly.GetReferencedAssemblies(), other => other.FullName == own.FullName);
    }
}
