using Vexo.Persistence;
using Zumlo.Profiles.Synchronization;
using ProfileManagerStorer = ZumloFamily.Profiles.ProfileManagerStorer;

namespace Zumlo.Family;

/// <summary>Gives the family tree on its object made-up children, so that it can be tried without an account.</summary>
public sealed class ProfileManagementTestInstaller : Component
{
    public sealed record ProfileStub(Profile profile, bool enabled = true);

    const string StorageKey = "Profiles";
    const int Capacity = 6;

    public bool testPersistence, clearPersistence;
    public List<ProfileStub> profiles = [];

    public static SceneDefinition Scene { get; } = FamilyScenes.Scene("ZumloFamilyProfileTest", static _ =>
    {
        var tree = GameProfileScreen.Build();
        var controller = tree.Get<GameProfileManagementViewController>()!;
        (controller.refreshOnStart, controller.autoSelectNewlyCreatedProfile, controller.accountManagement) = (true, false, null);
        tree.Get<GameProfileScreenController>()!.screen?.SetVisible(true);
        return [tree.With(new ProfileManagementTestInstaller { profiles = [new(new("0", "Mila")), new(new("1", "Jonas")), new(new("2", "Aiko")), new(new("3", "Tom"))] })];
    });

    protected override void OnCreated()
    {
        var controller = Get<GameProfileManagementViewController>() ?? throw new InvalidOperationException($"{this} needs a family tree on its object.");
        var storage = testPersistence ? new DataPersistence("GameProfileManagementTest") : null;
        if (clearPersistence)
            storage?.GetAllKeys().ForEach(storage.DeleteKey); // DeleteAll would take the real family's session too

        // The service must know the stored children too, or the first load would take them off the tree.
        var stored = storage == null ? null : ProfileManagerStorer.Read(storage, StorageKey);
        var manager = controller.Manager = new ZumloFamily.Profiles.SyncProfileManager(
            null,
            new ProfileManager(Capacity),
            new ProfileServiceStub(profiles.Where(static stub => stub.enabled).Select(static stub => stub.profile).Union(stored?.profiles ?? []), 0.1f),
            new ProfileSynchronizerManager(new ProfileSynchronizerFactoryStub()));
        if (storage != null)
            new ProfileManagerStorer(StorageKey, manager, manager, storage).EndWith(this).Initialize();
    }
}
