using System.Collections.Concurrent;
using System.Reflection;

namespace Quillfen.Engine;

[Flags]
enum Hook
{
    None = 0,
    Created = 1 << 0, Entered = 1 << 1, Enabled = 1 << 2, Started = 1 << 3,
    FixedStep = 1 << 4, Frame = 1 << 5, Motion = 1 << 6, LateFrame = 1 << 7,
    Disabled = 1 << 8, Left = 1 << 9, Destroyed = 1 << 10,
    Paused = 1 << 11, Focused = 1 << 12, Quit = 1 << 13,
    BecameVisible = 1 << 14, BecameInvisible = 1 << 15,
    TriggerEntered = 1 << 16, TriggerLeft = 1 << 17,
}

/// <summary>Which hooks a component class overrides, so that nobody calls the empty ones, and its order number.</summary>
sealed record ComponentHooks(Hook Overridden, int Order)
{
    static readonly ConcurrentDictionary<Type, ComponentHooks> known = new();

    public static ComponentHooks Of(Type type) => known.GetOrAdd(type, Read);

    static ComponentHooks Read(Type type)
    {
        var overridden = Hook.None;
        // Only what overrides a hook counts: a class may have methods of its own that are called alike.
        foreach (var method in type.GetMethods(BindingFlags.Instance | BindingFlags.NonPublic))
            if (method.DeclaringType != typeof(Component) && method.GetBaseDefinition().DeclaringType == typeof(Component))
                overridden |= Enum.Parse<Hook>(method.Name.AsSpan("On".Length));
        return new(overridden, type.GetCustomAttribute<HookOrderAttribute>()?.Order ?? 0);
    }
}
