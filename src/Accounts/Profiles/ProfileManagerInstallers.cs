using Vexo.Persistence;
using Zumlo.Profiles.Synchronization.State;
using Zumlo.Synchronization;

namespace Quillfen.AccountServices;

/// <summary>Binds the list of profiles, their sessions, and all that looks after them.</summary>
public abstract class ProfileManagerScriptableInstaller : StandaloneScriptableInstaller<ISyncProfileManager>
{
    public ProfileAvatarBundle profileAvatarBundle = ProfileAvatarBundle.Standard;
    public ProfileImportSettings profileImportSettings = new();
    public ProfileManagementController.Settings profileManagementControllerSettings = new();

    /// <summary>Takes over what an edition says.</summary>
    public virtual ProfileManagerScriptableInstaller With(AccountSettings edition)
    {
        profileManagementControllerSettings.localProfilesEnabled = edition.localProfilesEnabled;
        profileImportSettings = edition.profileImport;
        return this;
    }

    protected sealed override void InstallBindings(ContainerBuilder builder)
    {
        builder.RegisterInstance(profileAvatarBundle).IfNotRegistered(typeof(ProfileAvatarBundle));
        builder.RegisterInstance(profileImportSettings);
        builder.RegisterInstance(profileManagementControllerSettings);
        InstallProfileManager(builder);
        InstallProfileSessionManager(builder);
        // These work on the list, so they come after the storer has read it.
        builder.Single<ProfileLocaleManager>();
        builder.Single<ProfileSettingsPatcher>();
    }

    protected abstract void InstallProfileManager(ContainerBuilder builder);
    protected abstract void InstallProfileSessionManager(ContainerBuilder builder);

    /// <summary>Everybody gets the synchronising list; the plain one lies inside it.</summary>
    protected static void BindProfiles(ContainerBuilder builder, int capacity)
    {
        builder.Single<SyncProfileManager>().Given(IProfileManager (_) => new ProfileManager(capacity));
        builder.Single<ProfileManagerStorer>();
    }

    protected static void BindSessions(ContainerBuilder builder)
    {
        builder.RegisterType<ProfileSessionCommandManager>().As<IProfileSessionManager>().SingleInstance();
        builder.Factory<IProfile, IProfileSession, ProfileSessionCommandManager.Session>();
    }
}

/// <summary>Profiles that live on this device only.</summary>
public sealed class ProfileOfflineManagerInstaller : ProfileManagerScriptableInstaller
{
    public int profileCapacity = 20;

    public override ProfileManagerScriptableInstaller With(AccountSettings edition)
    {
        profileCapacity = edition.profileCapacity;
        return base.With(edition);
    }

    protected override void InstallProfileManager(ContainerBuilder builder)
    {
        BindProfiles(builder, profileCapacity);
        builder.Single<ProfileSynchronizerFactoryStub>();
        builder.RegisterType<ProfileSynchronizerManager>().As<ISynchronizerManager<IProfile>>().SingleInstance();
        builder.RegisterInstance<IProfileService>(new ProfileServiceStub([]));
    }

    protected override void InstallProfileSessionManager(ContainerBuilder builder) => BindSessions(builder);
}

/// <summary>Binds the plain list of profiles, for a program that synchronises none. Nothing in the game uses this class.</summary>
public sealed class ProfileManagerInstaller(ProfileManagerInstaller.Settings? settings = null) : Module
{
    public sealed class Settings
    {
        public bool storageEnabled = true;
    }

    protected override void Load(ContainerBuilder builder)
    {
        builder.Register(static _ => new ProfileManager(capacity: 20)).AsSelf().AsImplementedInterfaces().SingleInstance();
        if ((settings ?? new()).storageEnabled)
            builder.Single<ProfileManagerStorer>();
    }
}

/// <summary>Keeps the list in the app's file, from the moment its scope starts.</summary>
public sealed class ProfileManagerStorer(IStateable<ProfileManagerState> stateable, IObservable<ProfileManagerState> observable, IFullDataStorage storage)
    : Zumlo.Profiles.ProfileManagerStorer(stateable, observable, storage), IInitializable;

/// <summary>Binds the maker of what hands a profile's saved game to the synchronisation.</summary>
public abstract class ProfileStateManagerScriptableInstaller : StandaloneScriptableInstaller<IFactory<IProfileSession, IProfileStateManager>>;

public class ProfileStateManagerScriptableInstaller<T> : ProfileStateManagerScriptableInstaller where T : IProfileStateManager
{
    protected override void InstallBindings(ContainerBuilder builder) => builder.Factory<IProfileSession, IProfileStateManager, T>();
}

/// <summary>For a program that brings sessions of its own. Nothing in the game uses this class.</summary>
public abstract class ProfileSessionManagerScriptableInstaller : StandaloneScriptableInstaller<IProfileSessionManager>;
