/*
 * Builds the family's profile system from the edition's "profiles" section. ReadFrom takes the
 * values from there, throws on those that cannot work, then fills in the commands and the storage.
 * The Resolve methods belong after that: the factory of state managers needs the storage, and both
 * methods draw on the session manager.
 */
using Newtonsoft.Json;
using Vexo.Persistence;
using Zumlo.Family;
using Zumlo.Profiles;
using Zumlo.Profiles.Synchronization.State;
using Zumlo.Synchronization;
using ZumloFamily.Profiles;

namespace Quillfen.Tallyvale;

/// <summary>Tells the family's profile system what a saved game of ours is, and when it goes to the cloud.</summary>
public sealed class ProfileSystemInstaller : ZumloFamily.Profiles.ProfileSystemInstaller
{
    const string Section = "profiles";

    public ProfileSyncStorageOnResume.Settings syncStorageOnResumeTriggerSettings = new();
    /// <summary>
    /// Not read from the settings: it is null until ReadFrom hands it in, which must come before
    /// the factory is asked for.
    /// </summary>
    [JsonIgnore] public IDataStorageManager dataStorageManagerScriptableProxy = null!;

    public static ProfileSystemInstaller ReadFrom(Edition edition, BackendSettings backend, IDataStorageManager storages)
    {
        var installer = edition.Get<ProfileSystemInstaller>(Section);
        if (installer.capacity < 1)
            throw edition.Wrong($"{Section}.{nameof(capacity)}", "must be at least 1");
        if (!Enum.IsDefined(installer.syncMode))
            throw edition.Wrong($"{Section}.{nameof(syncMode)}", "has a value that cannot be used");
        // Only synchronized play with a backend other than the stub needs an address, so the other
        // cases pass without one.
        if (installer.syncMode == SyncMode.Synchronized && backend.BackendEnvironment != BackendEnvironment.stub
            && !WebRequest.IsSafeAddress(installer.CloudStorageUrlOf(backend.BackendEnvironment)))
            throw edition.Wrong(Section, $"needs a cloud storage for \"{backend.BackendEnvironment}\" that begins with https, or is on this computer");

        // One command serves both, so a start and a reload save, close and load in the same way.
        installer.startProfile = installer.reloadProfile = new StartGameCommand();
        installer.quitProfile = new LoadGameSettingsMenuCommand();
        installer.dataStorageManagerScriptableProxy = storages;
        return installer;
    }

    public override IFactory<IProfile, IProfileStateManager> ResolveProfileStateManagerFactory() =>
        new ProfileStateManager.Factory(ResolveProfileSessionManager(), dataStorageManagerScriptableProxy, new JsonSerializor());

    public override IEnumerable<ISynchronizationTrigger> ResolveProfileStateSynchronizerTriggers() =>
    [
        new ProfileSyncStorageOnStateChanged(ResolveProfileSessionManager()),
        new ProfileSyncStorageOnResume(manager.Spinner, ResolveProfileSessionManager(), syncStorageOnResumeTriggerSettings),
    ];
}
