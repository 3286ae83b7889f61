namespace Quillfen.Tallyvale.Tests.Service;

/// <summary>The settings files that the service offers.</summary>
public static class ServiceEditions
{
    /// <summary>The text of "school" or "family", at the ports of this run.</summary>
    public static string SettingsOf(this TestService service, string edition)
    {
        var redirect = OAuthServer.OwnRedirectUri();
        return File.ReadAllText(Path.Combine(AppContext.BaseDirectory, edition + ".json"))
            .Replace("http://127.0.0.1:5080", service.Address).Replace("http://127.0.0.1:5081", redirect).Replace("http://127.0.0.1:12345", redirect);
    }
}
