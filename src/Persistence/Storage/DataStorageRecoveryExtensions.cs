namespace Vexo.Persistence;

/// <summary>Told which value stands in for the stored one.</summary>
public delegate void OnRecovered<T>(string key, T value);

/// <summary>Typed reads that always give a record: what is stored wrongly is replaced by a new one.</summary>
public static class DataStorageRecoveryExtensions
{
    /// <summary>The record under a key that must be there.</summary>
    public static T GetSafe<T>(this IFullDataStorage storage, string key, OnRecovered<T>? onRecovery = null) where T : class, new() =>
        storage.GetSafe(key, static () => new T(), onRecovery);

    public static T GetSafe<T>(this IFullDataStorage storage, string key, Func<T> activator, OnRecovered<T>? onRecovery = null) where T : class
    {
        try
        {
            if (storage.Get<T>(key) is { } value)
                return value;
            Log.Error($"BugFix: null {typeof(T).Name}");
        }
        catch (InvalidCastException)
        {
            Log.Error($"BugFix: corrupted {typeof(T).Name}");
        }
        var replacement = activator();
        onRecovery?.Invoke(key, replacement);
        return replacement;
    }

    /// <summary>The record under a key, or a new one that is not stored yet.</summary>
    public static T GetOrCreateSafe<T>(this IFullDataStorage storage, string key, OnRecovered<T>? onRecovered = null) where T : class, new() =>
        storage.GetOrCreateSafe(key, static () => new T(), onRecovered);

    public static T GetOrCreateSafe<T>(this IFullDataStorage storage, string key, Func<T> activator, OnRecovered<T>? onRecovered = null) where T : class =>
        storage.HasKey(key) ? storage.GetSafe(key, activator, onRecovered) : activator();

    /// <summary>Whether the stored record was good; if not, <paramref name="value"/> stands in for it.</summary>
    public static bool TryGetSafe<T>(this IFullDataStorage storage, string key, out T value, OnRecovered<T>? onRecovery = null) where T : class, new() =>
        storage.TryGetSafe(key, out value, static () => new T(), onRecovery);

    public static bool TryGetSafe<T>(this IFullDataStorage storage, string key, out T value, Func<T> activator, OnRecovered<T>? onRecovery = null) where T : class
    {
        var recovered = false;
        value = storage.GetSafe(key, activator, (name, replacement) =>
        {
            recovered = true;
            onRecovery?.Invoke(name, replacement);
        });
        return !recovered;
    }
}
