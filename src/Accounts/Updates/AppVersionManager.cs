using System.Reactive.Subjects;
using Newtonsoft.Json;
using Quillfen.AccountServices.AppVersion.Releases;
using Vexo.Persistence;

namespace Quillfen.AccountServices.AppVersion;

/// <summary>Remembers the highest version that has run on this device, and the highest that was ever announced.</summary>
public sealed class AppVersionManager(IFullDataStorage dataStorage, IAppReleaseService releaseService) : IInitializable, IDisposable
{
    /// <summary>The texts are the stored form of the two versions. One that cannot be read counts as the version of this build.</summary>
    public sealed class State(string? current, string? latest) : IEngineJsonHooks, IEquatable<State>
    {
        public string? currentVersion = current, latestVersion = latest;

        public State() : this(AppInfoUtility.GetVersion()) { }
        public State(string? version) : this(version, version) { }

        public BehaviorSubject<Version> CurrentVersion { get; } = new(Parse(current));
        public BehaviorSubject<Version> LatestVersion { get; } = new(Parse(latest));

        public bool Equals(State? other) => other != null && (currentVersion, latestVersion) == (other.currentVersion, other.latestVersion);
        public override bool Equals(object? obj) => Equals(obj as State);
        public override int GetHashCode() => (currentVersion?.GetHashCode() ?? 0) * 397 ^ (latestVersion?.GetHashCode() ?? 0);

        void IEngineJsonHooks.BeforeSerialize() => (currentVersion, latestVersion) = ($"{CurrentVersion.Value}", $"{LatestVersion.Value}");

        void IEngineJsonHooks.AfterDeserialize()
        {
            CurrentVersion.OnNext(Parse(currentVersion));
            LatestVersion.OnNext(Parse(latestVersion));
        }

        static Version Parse(string? text) => Version.TryParse(text, out var version) ? version : BuildVersion;
    }

    public const string StorageKey = "AppVersion";

    State state = new();

    public event Action<Version>? onNewRelease;

    public static Version BuildVersion => Version.Parse(AppInfoUtility.GetVersion());

    public BehaviorSubject<Version> CurrentVersion => state.CurrentVersion;
    public BehaviorSubject<Version> LatestVersion => state.LatestVersion;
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

    public State GetState() => state;
    public void Load() => state = dataStorage.GetOrCreateSafe<State>(StorageKey);
    public void Save() => dataStorage.Set(StorageKey, state);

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
        catch (Exception e) when (e is WebRequestException or JsonException or FormatException) // a hotel's network answers with a page of its own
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

/// <summary>The same for the container of one scene. Nothing in the game uses this class.</summary>
public sealed class AppVersionMonoInstaller : AppVersionInstaller;
