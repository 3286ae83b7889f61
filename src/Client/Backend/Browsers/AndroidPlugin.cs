namespace Vexo.Backend.Browser;

/// <summary>Calls the one instance of a plugin's class on Android, and lets go of every handle again.</summary>
public static class AndroidPlugin
{
    /// <param name="arguments">Makes them, given the class and the current activity.</param>
    public static object? Call(string className, string method, Func<IAndroidObject, IAndroidObject, object?[]> arguments)
    {
        var bridge = World.Current.Application.AndroidBridge ?? throw new PlatformNotSupportedException($"Only Android has {className}.");
        using var pluginClass = bridge.Class(className);
        using var activity = bridge.CurrentActivity();
        var values = arguments(pluginClass, activity);
        using var plugin = (IAndroidObject)pluginClass.Call("getInstance")!;
        return plugin.Call(method, values);
    }
}
