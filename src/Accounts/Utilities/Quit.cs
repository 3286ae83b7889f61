namespace Quillfen.AccountServices.Utilities;

/// <summary>
/// Ends the program, unless a developer's tool runs it.
/// Nothing in the game uses this file. <see cref="ApplicationQuitDialogController"/> does this.
/// </summary>
public static class AppQuitUtility
{
    public static void Quit()
    {
        if (World.Current.Application is { IsEditor: false } application)
            application.Quit();
        else
            EditorQuit();
    }

    /// <summary>The developer ends it there.</summary>
    public static void EditorQuit() { }
}

public sealed class AppQuitButtonController(Button button) : Component
{
    protected override void OnStarted() => button.Clicked.Subscribe(this, static _ => AppQuitUtility.Quit());
}
