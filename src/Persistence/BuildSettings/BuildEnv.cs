using System.Globalization;
using System.Runtime.CompilerServices;

namespace Quillfen.Tallyvale;

/// <summary>What a build says of itself: its version, product, bundle and store.</summary>
public sealed class BuildEnv
{
    /// <summary>Where the star leads, and a desktop in place of a store. It stands for a page that is still to be made.</summary>
    public const string MakersPage = "https://quillfen.example/";

    const string Asset = "BuildEnv";

    static readonly ConditionalWeakTable<World, BuildEnv> read = [];

    BuildEnv(Dictionary<string, object?> dict) => Dict = dict;

    /// <summary>Read when it is first asked for, and kept as long as the game runs.</summary>
    public static BuildEnv instance => read.GetValue(World.Current, static _ => new(ReadAsset()));

    public Dictionary<string, object?> Dict { get; }

    public string? GetFullVersionNumber() => GetPref("BUILD_VERSION_AND_NUMBER");
    public string? GetBuildVersion() => GetPref("BUILD_VERSION");
    public string? GetBuildProductId() => GetPref("BUILD_PRODUCT_ID");
    public string? GetBundleId() => GetPref("BUILD_BUNDLE_ID");

    public static void Refresh() => read.AddOrUpdate(World.Current, new(ReadAsset()));

    public bool ContainsPref(string key) => Dict.ContainsKey(key);

    /// <summary>The setting as text; a missing one is a <see cref="KeyNotFoundException"/>.</summary>
    public string? GetPref(string key) => Dict[key] is { } value ? Convert.ToString(value, CultureInfo.InvariantCulture) : null;

    public static Dictionary<string, object?> ReadAsset()
    {
        if (World.Current.Resources.Settings<Dictionary<string, object?>>(Asset) is { } settings)
            return settings;
        Log.Error($"Build env asset not found at '{Asset}'. Run Pre-Process at least once!");
        return [];
    }
}
