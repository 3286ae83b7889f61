using Quillfen.Commands;

namespace Quillfen.AccountServices;

/// <summary>The base of the commands that a session runs.</summary>
public class ProfileSessionCommand : CommandAsset
{
    public override Task Execute(CancellationToken token = default, IProgress<float>? progress = null) =>
        throw new NotImplementedException($"{GetType().Name} does not say what it does.");
}

/// <summary>Leaves the game: a teacher goes back to the main menu, anybody else to the sign-in.</summary>
public sealed class ProfileSessionQuitCommand(IUserTypeManager userTypeManager) : ProfileSessionCommand
{
    public override Task Execute(CancellationToken token = default, IProgress<float>? progress = null) =>
        World.Current.Scenes.Load(userTypeManager.UserType == UserType.Teacher ? AccountScenes.MainMenu : AccountScenes.Login);
}
