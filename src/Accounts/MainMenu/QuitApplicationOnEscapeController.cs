namespace Quillfen.AccountServices;

/// <summary>Escape asks whether to end the program, unless it had a window to close.</summary>
public sealed class QuitApplicationOnEscapeController(World world) : ITickable
{
    /// <summary>In the last frame: the window that takes the key may be gone before this step comes.</summary>
    bool wasCovered;

    public void Tick()
    {
        var isCovered = world.Modals.Top != null;
        if (!isCovered && !wasCovered && world.Input.WasPressed(Key.Escape))
            world.Scenes.Find<ApplicationQuitDialogController>(includeInactive: true)!.Ask();
        wasCovered = isCovered;
    }
}

public sealed class QuitApplicationOnEscapeControllerInstaller : Module
{
    protected override void Load(ContainerBuilder builder) => builder.Single<QuitApplicationOnEscapeController>();
}
