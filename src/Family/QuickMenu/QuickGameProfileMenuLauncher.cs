namespace Zumlo.Family;

/// <summary>Scenes of the family layer over which the quick menu does not open.</summary>
public sealed record QuickMenuLauncherUnaffectedScenes(params string[] scenes);

/// <summary>When the game comes back to the front, a brother or sister may have taken the seat: it asks who plays.</summary>
public sealed class QuickGameProfileMenuLauncher(ZumloFamilyManager zumloFamilyManager, QuickMenuLauncherUnaffectedScenes zumloFamilyUnaffectedScenes) : Component
{
    readonly List<string> allUnaffectedScenes = [];

    static string[] allUnaffectedZumloFamilyScenes { get; } = [FamilyScenes.Intro, FamilyScenes.GameMenu, FamilyScenes.QuickGameMenu, FamilyScenes.AppsHub];

    protected override void OnStarted()
    {
        allUnaffectedScenes.AddRange([.. zumloFamilyUnaffectedScenes.scenes, .. zumloFamilyManager.Settings.quickMenuLauncherUnaffectedScenes]);
        World.Application.Paused.Subscribe(this, OnApplicationPaused);
    }

    void OnApplicationPaused(bool paused)
    {
        if (zumloFamilyManager.Settings.quickGameProfileOnFocusEnabled && !paused && !IsCurrentSceneUnaffected() && zumloFamilyManager.ProfileManager.Count > 1)
            zumloFamilyManager.GoToQuickGameMenu();
    }

    bool IsCurrentSceneUnaffected() => World.Scenes.All.Select(static scene => scene.Name).Intersect(allUnaffectedScenes.Concat(allUnaffectedZumloFamilyScenes)).Any();
}
