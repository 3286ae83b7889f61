using UserDialogSystem;

namespace Zumlo.Family.Synchronization;

/// <summary>What a game may tell a family whose saved games cannot be kept in step. Both alerts end the program. Nothing in the game uses this class.</summary>
public static class ZumloFamilySynchronizerDefaults
{
    /// <summary>The scenes in which nobody plays.</summary>
    public static IReadOnlyList<string> OnApplicationResumedBlacklist { get; } =
        [FamilyScenes.AppsHub, FamilyScenes.Intro, FamilyScenes.GameMenu, FamilyScenes.QuickGameMenu];

    public static void DisplayOutdatedClientDialog() => TellAndQuit("cloudstorage_outdated_client_popup_message");

    public static void DisplayMandatorySynchronizationFailedPopup() => TellAndQuit("cloudstorage_mandatory_synchronization_failed");

    static void TellAndQuit(string key)
    {
        var manager = World.Current.Scenes.Find<ZumloFamilyManager>() ?? throw new InvalidOperationException("There is no family manager to show an alert.");
        manager.UserDialogManager.RequestAlert(manager.LocalizeText(key), manager.LocalizeText("ok")).Subscribe(manager, _ => manager.World.Application.Quit());
    }
}
