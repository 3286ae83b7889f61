namespace Quillfen.AccountServices;

/// <summary>Work of others that the game is made with.</summary>
/// <param name="notice">Who holds the rights.</param>
/// <param name="licenseText">The path of a text.</param>
/// <param name="runtimePlatforms">None stands for all.</param>
public sealed record ThirdPartyComponent(string componentName, string notice, string licenseText, IReadOnlyList<Platform>? runtimePlatforms = null)
{
    public bool Targets(Platform platform) => runtimePlatforms is null or [] || runtimePlatforms.Contains(platform);
}

public sealed record LegalInformation(IReadOnlyList<ThirdPartyComponent> thirdPartyComponents)
{
    public const string TablePath = "legal";

    public string GetLegalInfoContent(string header) => GetLegalInfoContent(header, World.Current.Application.Platform);

    /// <summary>First all the names, then each with its licence.</summary>
    public string GetLegalInfoContent(string header, Platform platform)
    {
        var used = thirdPartyComponents.Where(component => component.Targets(platform)).ToList();
        return header
            + string.Concat(used.Select(static component => $"\n* {component.componentName}"))
            + "\n\n\n"
            + string.Concat(used.Select(static component => $"\n-------------------------\n{component.componentName}\n\n{Licence(component)}"));
    }

    static string Licence(ThirdPartyComponent component) => $"{component.notice}\n\n{World.Current.Resources.Text(component.licenseText)}".Trim();
}
