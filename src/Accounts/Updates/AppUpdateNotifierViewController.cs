using System.Reactive.Disposables;
using Vexo.Persistence;
using static Quillfen.AccountServices.AppVersion.UpdateNotifier.AppUpdateNotifierViewState;
using static Quillfen.AccountServices.Localization.LegacyLocalizationManager;

namespace Quillfen.AccountServices.AppVersion.UpdateNotifier;

/// <summary>Asks for the latest release when its scene opens, keeps the notice true, and tells of the update at a tap.</summary>
public sealed class AppUpdateNotifierViewController(IFullDataStorage dataStorage, AppVersionManager versions, IUserDialogManager userDialog, IAppUpdateNotifierView view)
    : IInitializable, IDisposable
{
    public sealed record State
    {
        public string? latestSeen;

        public State() : this(AppInfoUtility.GetVersion()) { }
        public State(string version) => LatestSeenVersion = Version.Parse(version);

        [Newtonsoft.Json.JsonIgnore]
        public Version LatestSeenVersion { get => Version.TryParse(latestSeen, out var seen) ? seen : new(0, 0, 0); set => latestSeen = value.ToString(); }

        public override int GetHashCode() => latestSeen?.GetHashCode() ?? 0;
    }

    public const string StorageKey = "AppUpdateNotifierState", TitleKey = "Quillfen.AppUpdateNotifier.UpdateAvailable.Title";

    readonly SerialDisposable dialog = new();

    /// <summary>Whether taps are answered.</summary>
    public bool Enabled { get; set; }

    public State MyState { get; private set; } = new();

    public void Initialize()
    {
        Enabled = true;
        LoadState();
        Refresh();
        versions.onNewRelease += OnNewRelease;
        versions.Refresh();
        view.OnClick += OnClick;
    }

    public void Dispose()
    {
        view.OnClick -= OnClick;
        versions.onNewRelease -= OnNewRelease;
        dialog.Dispose();
    }

    public void LoadState() => MyState = dataStorage.GetOrCreateSafe<State>(StorageKey);

    public void Refresh()
    {
        var (current, latest) = (versions.CurrentVersion.Value, versions.LatestVersion.Value);
        if (current <= latest)
            (MyState.LatestSeenVersion, view.State) =
                current == latest ? (current, UpToDate)
                : MyState.LatestSeenVersion == latest ? (latest, AvailableUpdateSeen)
                : (current, AvailableUpdate);
        dataStorage.Set(StorageKey, MyState);
    }

    void OnNewRelease(Version version) => Refresh();

    void OnClick()
    {
        if (!Enabled || view.State == UpToDate)
            return;
        var latest = MyState.LatestSeenVersion = versions.LatestVersion.Value;
        Refresh();
        dialog.Disposable = userDialog.RequestChoice(Text(TitleKey), Text("Quillfen.AppUpdateNotifier.UpdateAvailable.Message", latest), Text("Quillfen.Accept"), cancel: null)
            .Subscribe(_ => versions.Refresh());
    }
}

/// <summary>Lets only a teacher read the notice. It must be bound after the controller, which begins enabled.</summary>
public sealed class AppUpdateNotifierTeacherMode(AppUpdateNotifierViewController controller, TeacherMode teacherMode) : IInitializable, IDisposable
{
    public void Initialize()
    {
        Follow(teacherMode.Active);
        teacherMode.onTeacherModeChanged += Follow;
    }

    public void Dispose() => teacherMode.onTeacherModeChanged -= Follow;

    void Follow(bool active) => controller.Enabled = active;
}

/// <summary>Binds a scene's notice with its controller. The scene puts the view's <see cref="AppUpdateNotifierView.Build"/> where it belongs.</summary>
public class AppUpdateNotifierInstaller : Module
{
    protected override void Load(ContainerBuilder builder)
    {
        builder.RegisterType<AppUpdateNotifierView>().AsSelf().As<IAppUpdateNotifierView>().SingleInstance();
        builder.Single<AppUpdateNotifierViewController>();
    }
}

public sealed class AppUpdateNotifierMonoInstaller : AppUpdateNotifierInstaller;

public class AppUpdateNotifierTeacherModeInstaller : Module
{
    protected override void Load(ContainerBuilder builder) => builder.Single<AppUpdateNotifierTeacherMode>();
}

public sealed class AppUpdateNotifierTeacherModeMonoInstaller : AppUpdateNotifierTeacherModeInstaller;
