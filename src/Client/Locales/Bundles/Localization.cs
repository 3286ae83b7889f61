/*
 * Pairs a key with a resource, typed for callers that know T and as a plain object for others;
 * Type comes from T, so a null resource still has one.
 */
namespace Vexo.Glocalization;

/// <summary>One resource of one locale under its key.</summary>
public interface ILocalization
{
    string Key { get; }
    object? Resource { get; }
    Type Type { get; }
}

public interface ILocalization<out T> : ILocalization where T : class
{
    new T? Resource { get; }
}

public abstract class Localization<T>(string key, T? resource) : ILocalization<T> where T : class
{
    public string Key => key;
    public T? Resource => resource;
    public Type Type => typeof(T);

    object? ILocalization.Resource => Resource;
}
