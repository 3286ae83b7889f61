namespace Quillfen.Engine;

/// <summary>The way to Android's own classes and to those of plugins. Dispose of every handle that it gives.</summary>
public interface IAndroidBridge
{
    /// <summary>A class by its full name, for its static members.</summary>
    IAndroidObject Class(string name);

    IAndroidObject CurrentActivity();
}

/// <summary>A handle of an object or a class on the Android side. On a class, the members are the static ones.</summary>
public interface IAndroidObject : IDisposable
{
    /// <summary>Answers with a text, a number, a flag, another handle, or nothing.</summary>
    object? Call(string method, params object?[] arguments);

    object? Get(string field);
    void Set(string field, object? value);
}
