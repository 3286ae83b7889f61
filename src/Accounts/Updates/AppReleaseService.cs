using Newtonsoft.Json;
using static Quillfen.AccountServices.AppVersion.JsonArrayUtility.JsonArrayUtility;

namespace Quillfen.AccountServices.AppVersion.Releases;

/// <summary>Knows which releases of an app have been published.</summary>
public interface IAppReleaseService
{
    Task<List<AppReleaseInfo>> GetReleases(string bundleId);
    Task<List<AppReleaseInfo>> GetReleases(string bundleId, string platform);

    /// <summary>The version may be "latest".</summary>
    Task<AppReleaseInfo> GetRelease(string bundleId, string platform, string version);
}

public static class AppReleaseServiceExtensions
{
    public static Task<List<AppReleaseInfo>> GetReleases(this IAppReleaseService service, string bundleId, Platform platform) =>
        service.GetReleases(bundleId, AppInfoUtility.GetPlatformName(platform));

    public static Task<AppReleaseInfo> GetRelease(this IAppReleaseService service, string bundleId, Platform platform, string version) =>
        service.GetRelease(bundleId, AppInfoUtility.GetPlatformName(platform), version);

    public static Task<AppReleaseInfo> GetLatestRelease(this IAppReleaseService service, string bundleId, string platform) => service.GetRelease(bundleId, platform, "latest");

    /// <summary>Of this app, on this system.</summary>
    public static Task<AppReleaseInfo> GetLatestRelease(this IAppReleaseService service) =>
        service.GetLatestRelease(AppInfoUtility.GetBundleId(), AppInfoUtility.GetPlatformName());
}

/// <summary>Reads releases from small files on a web server.</summary>
public sealed class AppReleaseService(AppReleaseServiceSettings settings) : IAppReleaseService
{
    public async Task<List<AppReleaseInfo>> GetReleases(string bundleId) => FromJsonArray<AppReleaseInfo>(await Read(bundleId));

    public async Task<List<AppReleaseInfo>> GetReleases(string bundleId, string platform) => FromJsonArray<AppReleaseInfo>(await Read(bundleId, platform));

    public async Task<AppReleaseInfo> GetRelease(string bundleId, string platform, string version) =>
        JsonConvert.DeserializeObject<AppReleaseInfo>(await Read(bundleId, platform, version)) ?? throw new JsonSerializationException("The answer holds no release.");

    async Task<string> Read(params string[] path)
    {
        var request = new WebRequest("GET", $"{settings.host}/releases/{string.Join('/', path.Select(Uri.EscapeDataString))}.json");
        try
        {
            await request.Send(CancellationToken.None);
            return request.Text;
        }
        catch (WebRequestException e) when (e.ResponseCode == 404)
        {
            throw new NoReleaseException($"No release found: {e.Message}", path[0], path.ElementAtOrDefault(1) ?? "", e);
        }
    }
}

/// <summary>Answers from its settings, whatever is asked.</summary>
public sealed class AppReleaseServiceStub(AppReleaseServiceSettings settings) : IAppReleaseService
{
    IEnumerable<string> Versions => settings.stubVersions is [_, ..] listed ? listed : [AppInfoUtility.GetVersion()];

    public Task<List<AppReleaseInfo>> GetReleases(string bundleId) =>
        Task.FromResult(Versions.Select(version => new AppReleaseInfo(bundleId, version, Clock.LocalNow, AppInfoUtility.GetPlatformName())).ToList());

    public Task<List<AppReleaseInfo>> GetReleases(string bundleId, string platform) => GetReleases(bundleId);

    public Task<AppReleaseInfo> GetRelease(string bundleId, string platform, string version) => Task.FromResult(new AppReleaseInfo(bundleId, Versions.Last(), Clock.LocalNow, platform));
}

public sealed class AppReleaseServiceSettings
{
    /// <summary>The files lie below its path "/releases". Without one the stub answers.</summary>
    public string host = "";

    public bool stub;

    /// <summary>The last is the latest. None: the version of this build.</summary>
    public List<string> stubVersions = [];
}

public class AppReleaseServiceInstaller(AppReleaseServiceSettings settings) : Module
{
    protected override void Load(ContainerBuilder builder)
    {
        builder.RegisterInstance(settings).IfNotRegistered(typeof(AppReleaseServiceSettings));
        if (settings.stub || string.IsNullOrEmpty(settings.host))
            builder.Single<AppReleaseServiceStub>();
        else
            builder.Single<AppReleaseService>();
    }
}

/// <summary>The same for the container of one scene. Nothing in the game uses this class.</summary>
public sealed class AppReleaseServiceMonoInstaller(AppReleaseServiceSettings settings) : AppReleaseServiceInstaller(settings);
