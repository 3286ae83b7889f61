using Zumlo.Synchronization;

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
    }

    public sealed class DebugSettings
    {
        public bool debug;
    }

    public Settings settings = new();
    public DebugSettings debugSettings = new();

    public bool Debug => debugSettings.debug;

    public override ProfileManagerScriptableInstaller With(AccountSettings edition)
    {
        settings.profileCapacity = edition.profileCapacity;
        return base.With(edition);
    }

    protected override void InstallProfileManager(ContainerBuilder builder)
    {
        BindProfiles(builder, settings.profileCapacity);
        builder.Single<ProfileUserService>();
        InstallProfileSynchronization(builder);
    }

    protected virtual void InstallProfileSynchronization(ContainerBuilder builder)
    {
        builder.Single<ProfileSynchronizerFactoryStub>();
        builder.RegisterType<ProfileSynchronizerManager>().As<ISynchronizerManager<IProfile>>().SingleInstance();
    }

    protected override void InstallProfileSessionManager(ContainerBuilder builder)
    {
        builder.RegisterType<ProfileSessionCommandManager>().As<IProfileSessionManager>().SingleInstance().IfNotRegistered(typeof(IProfileSessionManager));
        builder.Factory<IProfile, IProfileSession, ProfileSessionCommandManager.Session>();
    }
}
