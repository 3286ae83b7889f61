using Quillfen.AccountServices.Profiles.Synchronization;
using Quillfen.AccountServices.Profiles.Synchronization.CloudStorage;
using Zumlo.CloudStorage;
using Zumlo.CloudStorage.SasProvider;
using Zumlo.Synchronization;
using Triggers = System.Collections.Generic.IEnumerable<Zumlo.Synchronization.ISynchronizationTrigger>;

namespace Quillfen.AccountServices;

/// <summary>The way to the cloud: through our front end, or straight to addresses that it signs.</summary>
public enum BackendVersion { FrontEndProxy = 0, Sas = 1 }

/// <summary>Profiles that are kept in step with the user backend and the cloud.</summary>
public class ProfileOnlineManagerInstaller : ProfileManagerScriptableInstaller
{
    public sealed class Settings
    {
        public BackendVersion backendVersion;
        public int profileCapacity = 20;
        public string cloudAddress = "";
    }

    public sealed class DebugSettings
    {
        public bool debug;
    }

    const int DebugSeconds = 5;

    public Settings settings = new();
    public DebugSettings debugSettings = new();
    public SynchronizeOnResumeTrigger.Settings syncOnResumeTriggerSettings = new();
    public ProfileSyncStorageOnResume.Settings syncStorageOnResumeTriggerSettings = new();

    public bool Debug => debugSettings.debug;

    public override ProfileManagerScriptableInstaller With(AccountSettings edition)
    {
        settings = new() { profileCapacity = edition.profileCapacity, backendVersion = edition.cloud.backendVersion, cloudAddress = edition.cloud.address };
        debugSettings.debug = edition.cloud.debug;
        return base.With(edition);
    }

    protected override void InstallProfileManager(ContainerBuilder builder)
    {
        BindProfiles(builder, settings.profileCapacity);
        builder.Single<ProfileUserService>();
        InstallProfileSynchronization(builder);
    }

    // All that is made for one profile belongs to its synchronizer. The container must not dispose of it: that would take the game off the device.
    protected virtual void InstallProfileSynchronization(ContainerBuilder builder)
    {
        builder.Register(_ => new CloudStorageSynchronizer.Settings { debug = Debug });
        builder.RegisterType<CloudStorageStub>().SingleInstance();
        builder.Register(Route);
        builder.Single<ApplicationBundleIdentifierCloudResourcePathProvider>().IfNotRegistered(typeof(IProfileCloudResourcePathProvider));
        builder.Factory<IProfile, ICloudStorageServiceWithRefreshableToken, ProfileCloudStorageService>();

        builder.RegisterType<ProfileStateCloudSynchronizer>().ExternallyOwned()
            .Given(static Triggers (scope) => [scope.Resolve<ProfileSyncStorageOnStateChanged>(), scope.Resolve<ProfileSyncStorageOnResume>()]);
        builder.RegisterType<ProfileMetadataCloudSynchronizer>().ExternallyOwned().Given(OnResume);
        builder.RegisterType<ProfileUserBackendSynchronizer>().ExternallyOwned().Given(OnResume);
        builder.RegisterType<ProfileSynchronizer>().ExternallyOwned().Given(static Triggers (_) => [])
            .Given(static IEnumerable<IFactory<IProfile, ISynchronizer<IProfile>>> (scope) =>
                [Maker<ProfileStateCloudSynchronizer>(scope), Maker<ProfileMetadataCloudSynchronizer>(scope), Maker<ProfileUserBackendSynchronizer>(scope)]);
        builder.RegisterType<Profiles.Synchronization.ProfileSynchronizerManager>().As<ISynchronizerManager<IProfile>>().SingleInstance()
            .Given(static IFactory<IProfile, ISynchronizer<IProfile>> (scope) => Maker<ProfileSynchronizer>(scope));
        InstallSynchronizationTriggers(builder);

        static Triggers OnResume(IComponentContext scope) => [scope.Resolve<SynchronizeOnResumeTrigger>()];
    }

    protected virtual void InstallSynchronizationTriggers(ContainerBuilder builder)
    {
        builder.Single<SchoolTurn>();
        builder.RegisterType<ProfileSyncStorageOnStateChanged>().ExternallyOwned();
        builder.RegisterType<ProfileSyncStorageOnResume>().ExternallyOwned()
            .Given(_ => Debug ? new() { inactivityTimeBeforeTrigger = DebugSeconds } : syncStorageOnResumeTriggerSettings);
        builder.RegisterType<SynchronizeOnResumeTrigger>().ExternallyOwned()
            .Given(_ => Debug ? new() { intervalThreshold = DebugSeconds } : syncOnResumeTriggerSettings);
    }

    protected override void InstallProfileSessionManager(ContainerBuilder builder)
    {
        builder.RegisterType<ProfileSessionCommandManager>().As<IProfileSessionManager>().SingleInstance().IfNotRegistered(typeof(IProfileSessionManager));
        builder.Factory<IProfile, IProfileSession, ProfileSessionCommandManager.Session>();
    }

    static Bindings.ContainerFactory<IProfile, ISynchronizer<IProfile>, T> Maker<T>(IComponentContext scope) where T : ISynchronizer<IProfile> =>
        new(scope.Resolve<Func<IProfile, T>>());

    IAuthenticableCloudStorageService Route(IComponentContext scope)
    {
        if (scope.ResolveOptional<BackendScriptableInstaller.Settings>() is { useStubs: true })
            return new AuthenticableCloudStorageServiceStub("1", new NetworkStub(), scope.Resolve<CloudStorageStub>()) { NowDateTimeOffset = CloudStorageServiceStub.OffsetToUniversalTime };
        return settings.backendVersion == BackendVersion.Sas
            ? new AuthenticableCloudStorageSasService(new BlobStorageService(Service.Patience), new AuthenticableSasProviderService(settings.cloudAddress, Service.Patience))
            : new AuthenticableCloudStorageFrontEndProxyService(settings.cloudAddress);
    }
}

/// <summary>What an edition says of the cloud.</summary>
public sealed class CloudSettings
{
    public string address = "";
    public BackendVersion backendVersion = BackendVersion.Sas;

    /// <summary>Logs every step of a synchronisation, and looks at the cloud after shorter absences.</summary>
    public bool debug;
}
