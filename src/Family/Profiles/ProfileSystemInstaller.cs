using Newtonsoft.Json;
using Quillfen.Commands;
using Vexo.Persistence;
using Zumlo.CloudStorage;
using Zumlo.Family.Synchronization;
using Zumlo.Profiles.Synchronization;
using Zumlo.Profiles.Synchronization.Metadata;
using Zumlo.Profiles.Synchronization.State;
using Zumlo.Synchronization;
using Zumlo.Synchronization.Stubs;
using ZumloFamily.Runtime.Profiles;

namespace ZumloFamily.Profiles;

/// <summary>Builds the list of children with their sessions and synchronizers. The game's subclass says what a saved game is.</summary>
public abstract class ProfileSystemInstaller
{
    public enum SyncMode { Synchronized = 0, Local = 1 }

    const float StubSeconds = 1;

    public int capacity = 10;
    public SyncMode syncMode;
    public bool syncDebugEnabled;
    public string profileManagerStorageKey = "Profiles";
    public string cloudStorageProduction = "", cloudStorageDev = "", cloudStorageStaging = "";

    // The game's own.
    [JsonIgnore] public ICommand startProfile = null!, quitProfile = null!, reloadProfile = null!;
    [JsonIgnore] public ICommand? tearDownProfile;

    // Known from Install on.
    protected ZumloFamilyManager manager = null!;
    protected IDataStorage storage = null!;
    protected IUserIdProvider userIdProvider = null!;
    protected IAuthenticatorProvider? authenticatorProvider;
    protected ZumloFamilyProductSettings productSettings = null!;
    protected BackendSettings backendSettings = null!;

    ICloudStorageServiceWithRefreshableToken? cloudStorageService;
    IProfileManager? profileManager;
    IProfileService? profileService;
    IProfileSessionManager? profileSessionManager;
    ProfileSynchronizerManager? profileSynchronizerManager;
    ProfileManagerState? initialState;

    public SyncMode SynchronizationMode { get => syncMode; set => syncMode = value; }
    public ICloudStorageStub StorageStub { get; } = new CloudStorageStub();
    public INetworkStub NetworkStub { get; } = new NetworkStub(0.05f);

    bool IsStub => backendSettings.BackendEnvironment == BackendEnvironment.stub;

    /// <summary>Stored from the loss of the session's record until an account has told which children are its own.</summary>
    string UnclaimedKey => $"{profileManagerStorageKey}.unclaimed";

    /// <summary>An installer is used once: each run takes a copy.</summary>
    public ProfileSystemInstaller Copy() => (ProfileSystemInstaller)MemberwiseClone();

    public virtual void Install(ZumloFamilyManager manager, IDataStorage storage, IUserIdProvider userIdProvider,
        IAuthenticatorProvider? authenticatorProvider, ZumloFamilyProductSettings productSettings, BackendSettings backendSettings)
    {
        (this.manager, this.storage, this.userIdProvider) = (manager, storage, userIdProvider);
        (this.authenticatorProvider, this.productSettings, this.backendSettings) = (authenticatorProvider, productSettings, backendSettings);
        if (string.IsNullOrEmpty(manager.Session.Data.userId) && ResolveInitialState().profiles.Count > 0)
            storage.SetString(UnclaimedKey, "");

        manager.ProfileManager = ResolveSyncProfileManager();
        manager.ProfileSessionManager = ResolveProfileSessionManager();
        manager.ResolveCloudStorageService = ResolveProfileCloudStorageService;
        manager.ProfileSynchronizerManager = ResolveProfileSynchronizerManager();
        manager.ProfileStateManagerFactory = ResolveProfileStateManagerFactory();

        var profileManagerStorer = new ProfileManagerStorer(profileManagerStorageKey, manager.ProfileManager, manager.ProfileManager, storage);
        profileManagerStorer.Initialize();
        if (ResolveProfileService() is IDisposable service)
            manager.Disposables.Add(service);
        manager.Disposables.Add(profileManagerStorer);
    }

    /// <summary>What the stub service knows at a start: the stored list, or it would tell that all those children are gone.</summary>
    public virtual ProfileManagerState ResolveInitialState() => initialState ??= ProfileManagerStorer.Read(storage, profileManagerStorageKey) ?? new();

    public virtual IProfileSessionManager ResolveProfileSessionManager() =>
        profileSessionManager ??= new ProfileSessionManager(ResolveProfileManager(), startProfile, quitProfile, reloadProfile, tearDownProfile);

    public virtual IProfileService ResolveProfileService() => profileService ??= IsStub
        ? new ProfileServiceStub(ResolveInitialState().profiles, StubSeconds)
        : new ProfileServiceBackend(productSettings.XZumloTracking, backendSettings.UserDataEndPoint, authenticatorProvider, userIdProvider);

    public virtual ISyncProfileManager ResolveSyncProfileManager()
    {
        var children = new SyncProfileManager(ResolveProfileStateManagerFactory(), ResolveProfileManager(), ResolveProfileService(), ResolveProfileSynchronizerManager());
        children.OnListSynchronized += OnClaimed;
        return children;

        void OnClaimed()
        {
            if (!storage.HasKey(UnclaimedKey))
                return;
            storage.DeleteKey(UnclaimedKey);
            ResolveProfileSynchronizerManager().Clear(); // made without a cloud
            if (!ResolveInitialState().profiles.Exists(children.Contains))
                ProfileAutoStateTransferor.PutAside(); // it was played in another family
        }
    }

    public virtual ProfileSynchronizerManager ResolveProfileSynchronizerManager() => profileSynchronizerManager ??=
        new(new FuncFactory<IProfile, ISynchronizer<IProfile>>(child => ResolveProfileSynchronizerFactory().Create(child)));

    public virtual IProfileManager ResolveProfileManager() => profileManager ??= new ProfileManager(capacity);

    public virtual ICloudStorageServiceWithRefreshableToken ResolveProfileCloudStorageService()
    {
        var address = ResolveCloudStorageUrl();
        return cloudStorageService ??= IsStub
            ? new CloudStorageServiceStubWithRefresh("stubToken", NetworkStub, StorageStub) { NowDateTimeOffset = CloudStorageServiceStub.OffsetToUniversalTime }
            : new CloudStorageService(manager.LoginAccessController, manager.Session, address);
    }

    public virtual string ResolveCloudStorageUrl() => CloudStorageUrlOf(backendSettings.BackendEnvironment);

    protected string CloudStorageUrlOf(BackendEnvironment environment) => environment switch
    {
        BackendEnvironment.production or BackendEnvironment.qa => cloudStorageProduction,
        BackendEnvironment.experimental => cloudStorageDev,
        BackendEnvironment.stage => cloudStorageStaging,
        BackendEnvironment.stub => "stubUrl",
        _ => throw new ArgumentOutOfRangeException(nameof(environment), environment, "This environment has no cloud storage."),
    };

    /// <summary>
    /// Chosen for each child, and anew after a sign-in: an anonymous account has no cloud.
    /// Nor have children whose parent is not known: their games would go to whoever signs in.
    /// </summary>
    public virtual IFactory<IProfile, ISynchronizer<IProfile>> ResolveProfileSynchronizerFactory()
    {
        if (syncMode == SyncMode.Local || manager.Session.Data.IsStubUser || storage.HasKey(UnclaimedKey))
            return new ProfileSynchronizerFactoryStub();

        var cloudSettings = Each(() => new CloudStorageSynchronizer.Settings { debug = syncDebugEnabled });
        return new Zumlo.Family.Profiles.ProfileSynchronizerFactory(
            [
                new ProfileServiceSynchronizerFactory(
                    ResolveProfileService(), Each(ResolveProfileServiceSynchronizerTriggers), Each(() => new SynchronizerBase.DebugSettings(syncDebugEnabled, default))),
                new ProfileDataSynchronizerFactory(ResolveProfileCloudStorageService(), Each(ResolveProfileDataSynchronizerTriggers), cloudSettings),
                new ProfileStateSynchronizerFactory(
                    ResolveProfileCloudStorageService(), Each(ResolveProfileStateSynchronizerTriggers), ResolveProfileStateManagerFactory(), cloudSettings),
            ],
            ResolveProfileSynchronizerTriggers());

        static FuncFactory<T> Each<T>(Func<T> make) => new(make);
    }

    public abstract IFactory<IProfile, IProfileStateManager> ResolveProfileStateManagerFactory();

    public virtual IEnumerable<ISynchronizationTrigger> ResolveEmptyTriggers() => [];
    public virtual IEnumerable<ISynchronizationTrigger> ResolveProfileSynchronizerTriggers() => ResolveEmptyTriggers();
    public virtual IEnumerable<ISynchronizationTrigger> ResolveProfileServiceSynchronizerTriggers() => ResolveEmptyTriggers();
    public virtual IEnumerable<ISynchronizationTrigger> ResolveProfileDataSynchronizerTriggers() => ResolveEmptyTriggers();
    public virtual IEnumerable<ISynchronizationTrigger> ResolveProfileStateSynchronizerTriggers() => ResolveEmptyTriggers();
}
