/*
 * Remembers the current profile when the menu starts, launches the profile step, and compares when
 * that step completes: the same profile only unloads this scene, another one goes to the game
 * through the manager.
 */
namespace Zumlo.Family;

/// <summary>Lets the same child play on, or starts the game anew for another.</summary>
public sealed class ZumloFamilyQuickGameMenuController(ZumloFamilyManager manager, GameProfileScreenController gameProfileScreen, Button goBackButton) : Component
{
    IProfile? current;

    protected override void OnStarted()
    {
        // Must be read before the step is launched, which may change it.
        current = manager.ProfileManager.Current;
        goBackButton.Clicked.Subscribe(this, _ => GoBackToGame());
        GoToGameProfile();
    }

    public void GoToGameProfile() => gameProfileScreen.Launch(manager).Subscribe(this, _ =>
    {
        if (ReferenceEquals(manager.ProfileManager.Current, current))
            GoBackToGame();
        else
            manager.GoToGame();
    });

    public void GoBackToGame() => World.Scenes.Unload(Owner.Scene).Forget("closing the quick game menu");
}
