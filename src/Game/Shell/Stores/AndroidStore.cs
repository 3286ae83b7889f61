/*
 * Names the Android store whose pages StoreService opens. An override set by code wins; without
 * one, the build setting is read anew at each call. A setting that is missing or names no known
 * store falls back to GooglePlay.
 */
namespace Quillfen.Tallyvale;

public enum AndroidStore { GooglePlay, Amazon, AndroidPit }

/// <summary>Knows for which of Android's stores this build was made.</summary>
public static class ResourceBasedAndroidStoreService
{
    const string BuildKey = "ANDROID_STORE";

    /// <summary>Texts in which early builds named their store.</summary>
    static readonly string[] formerPlaces = ["Vexo_Store/AndroidStore", "AndroidStore"];

    static string? m_AndroidStore;

    public static AndroidStore GetAndroidStore()
    {
        if (m_AndroidStore == null)
            return IdentifyAndroidStore();
        Log.Info($"Returning overriden value: {m_AndroidStore}");
        return ToAndroidStore(m_AndroidStore);
    }

    /// <summary>
    /// Null brings the build setting back. The name is not checked here: an unknown one throws from
    /// the next GetAndroidStore.
    /// </summary>
    public static void OverrideAndroidStore(string? store) => m_AndroidStore = store;

    /// <summary>
    /// The names are checked first because Enum.Parse also takes numbers: "1" would pass as Amazon,
    /// but here it throws. Case counts too.
    /// </summary>
    public static AndroidStore ToAndroidStore(string text) =>
        Enum.GetNames<AndroidStore>().Contains(text) ? Enum.Parse<AndroidStore>(text) : throw new ArgumentException($"{text} not a known AndroidStore");

    static AndroidStore IdentifyAndroidStore()
    {
        var store = ReadBuildSetting();
        foreach (var path in formerPlaces)
            if (World.Current.Resources.HasText(path))
            {
                // The text is looked for but not read; the result stays what the build setting
                // gave.
                Log.Info($"Found resource under {path}");
                Log.Error($"We haven't migrated the {path} generation. Clean up");
            }
        return store;
    }

    static AndroidStore ReadBuildSetting()
    {
        if (!BuildEnv.instance.ContainsPref(BuildKey))
        {
            Log.Info($"No AndroidStore found. Assuming {AndroidStore.GooglePlay}");
            return AndroidStore.GooglePlay;
        }
        var text = BuildEnv.instance.GetPref(BuildKey) ?? "";
        try
        {
            return ToAndroidStore(text);
        }
        catch (ArgumentException e)
        {
            Log.Error($"Couldn't read or convert storepref '{text}' to AndroidStore enum: {e.Message}");
            return AndroidStore.GooglePlay;
        }
    }
}
