namespace Quillfen.Tallyvale;

/// <summary>Has the pictures below it made while the menu waits for the child, so that the first curtain drops smoothly.</summary>
public sealed class CurtainPictures : Component
{
    /// <summary>Seconds in which the menu's own pictures come first.</summary>
    const float Patience = 1;

    protected override void OnStarted() => this.Run(Prepare);

    async Task Prepare(CancellationToken token)
    {
        await After.Seconds(Patience, token);
        await World.Pictures.Ready(Owner, token);
    }
}
