using System.Reactive.Subjects;
using Quillfen.AccountServices.AppVersion.Releases;
using Vexo.Persistence;

namespace Quillfen.AccountServices.AppVersion;

/// <summary>Remembers the highest version that has run on this device, and the highest that was ever announced.</summary>
public sealed class AppVersionManager(IFullDataStorage dataStorage, IAppReleaseService releaseService) : IInitializable, IDisposable
{
    public sealed record State
    {
        public string? currentVersion, latestVersion;

        public override int GetHashCode() => (currentVersion?.GetHashCode() ?? 0) * 397 ^ (latestVersion?.GetHashCode() ?? 0);
    }

    public const string StorageKey = "AppVersion";

    public event Action<Version>? onNewRelease;

    public static Version BuildVersion => Version.Parse(AppInfoUtility.GetVersion());

    public BehaviorSubject<Version> CurrentVersion { get; } = new(BuildVersion);
    public BehaviorSubject<Version> LatestVersion { get; } = new(BuildVersion);
    public bool AvailableUpdate => CurrentVersion.Value < LatestVersion.Value;

    /// <summary>Whether this is the first start after an update.</summary>
    public bool NewVersionStartup { get; set; }

    public void Initialize()
    {
        Load();
        if (CurrentVersion.Value < BuildVersion)
        {
            CurrentVersion.OnNext(BuildVersion);
            NewVersionStartup = true;
        }
        Save();
    }

    public void Dispose() => Save();

    public State GetState() => new() { currentVersion = CurrentVersion.Value.ToString(), latestVersion = LatestVersion.Value.ToString() };

    public void Load()
    {
        var stored = dataStorage.GetOrCreateSafe<State>(StorageKey);
        CurrentVersion.OnNext(Version.TryParse(stored.currentVersion, out var current) ? current : BuildVersion);
        LatestVersion.OnNext(Version.TryParse(stored.latestVersion, out var latest) ? latest : BuildVersion);
    }

    public void Save() => dataStorage.Set(StorageKey, GetState());

    public void Refresh() => RefreshAsync().Forget("the look for a new release");

    public async Task RefreshAsync()
    {
        try
        {
            var announced = Version.Parse((await releaseService.GetLatestRelease()).Version ?? "");
            if (announced <= LatestVersion.Value)
                return;
            LatestVersion.OnNext(announced);
            onNewRelease?.Invoke(announced);
        }
        catch (NoReleaseException) { } // nothing has been published for this system
        catch (WebRequestException e) when (e.Result == WebResult.ConnectionError)
        {
            Log.Info("AppVersionManager exception: no internet connection");
        }
        catch (WebRequestException e)
        {
            Log.Error($"AppVersionManager exception. {e.GetType().Name}: {e.Message}");
        }
    }
}

public class AppVersionInstaller : Module
{
    protected override void Load(ContainerBuilder builder)
    {
        builder.Single<AppVersionManager>();
        builder.Register(static _ => AppVersionManager.BuildVersion).SingleInstance();
    }
}

/// <summary>The same for the container of one scene.</summary>
public sealed class AppVersionMonoInstaller : AppVersionInstaller;
