namespace Vexo.Glocalization;

/// <summary>A list of bundles that belong to a locale.</summary>
public sealed record LocalizationModule(string Name, params LocalizationBundleEntry[] LocalizationBundleEntries);

/// <summary>Knows further modules of a locale.</summary>
public interface ILocalizationModuleProvider
{
    IEnumerable<LocalizationModule> GetLocalizationModules(Glocale locale);
}

public enum LocalizationBundleMode
{
    /// <summary>A bundle that was defined among the resources.</summary>
    Standard = 0,

    /// <summary>A plain file, which a parser makes into a bundle.</summary>
    External = 1,
}

/// <summary>Where a bundle lies, and what it holds.</summary>
/// <param name="LocalizationBundlePath">Any folder, "/Resources/", the resource path, and the file's ending.</param>
/// <param name="LocalizationTypeName">Short name of the resources' type: "String" for texts.</param>
public sealed record LocalizationBundleEntry(LocalizationBundleMode LocalizationBundleMode, string LocalizationBundlePath, string LocalizationTypeName)
{
    const string Marker = "/Resources/";

    // For tools; loading goes by the path.
    public LocalizationBundle? LocalizationBundle { get; set; }
    public string? externalLocalizationBundleFormat { get; init; }
    public Type? LocalizationType => GlocalizationUtils.GetLocalizationType(LocalizationTypeName);

    public string LocalizationBundleResourcePath
    {
        get
        {
            var start = LocalizationBundlePath.IndexOf(Marker, StringComparison.Ordinal) + Marker.Length;
            var path = LocalizationBundlePath[Math.Min(start, LocalizationBundlePath.Length)..];
            return Path.GetExtension(LocalizationBundlePath) is { Length: > 0 } ending ? path.Replace(ending, "", StringComparison.Ordinal) : path;
        }
    }
}
