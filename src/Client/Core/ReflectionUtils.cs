/*
 * Searches the loaded assemblies for classes by interface or by generic ancestor. Both searches
 * filter AllTypes and return a finished array; abstract classes are included.
 */
using System.Reflection;

namespace Vexo.Core;

/// <summary>Finds classes among all that the program has loaded.</summary>
public static class ReflectionUtils
{
    public static Type[] GetAllTypesImplementing(this AppDomain appDomain, Type requiredInterface, Func<Assembly, bool>? assemblyFilter = null) =>
        requiredInterface.IsInterface
            ? [.. AllTypes(appDomain, assemblyFilter).Where(type => type.IsClass && type.GetInterfaces().Contains(requiredInterface))]
            : throw new ArgumentException($"The given type '{requiredInterface.Name}' is not an interface.", nameof(requiredInterface));

    /// <summary>
    /// Give the open type: Box&lt;&gt; finds a class derived from Box&lt;int&gt;, but not
    /// Box&lt;&gt; itself.
    /// </summary>
    public static Type[] GetAllTypesExtendingGeneric(this AppDomain appDomain, Type genericType, Func<Assembly, bool>? assemblyFilter = null) =>
        [.. AllTypes(appDomain, assemblyFilter).Where(type => type.ExtendsGeneric(genericType))];

    /// <summary>
    /// The filter runs before GetTypes, which throws for an assembly whose types cannot all be
    /// loaded.
    /// </summary>
    static IEnumerable<Type> AllTypes(AppDomain appDomain, Func<Assembly, bool>? assemblyFilter) =>
        appDomain.GetAssemblies().Where(assemblyFilter ?? (static _ => true)).SelectMany(static assembly => assembly.GetTypes());
}
