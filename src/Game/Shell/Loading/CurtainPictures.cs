namespace Quillfen.Tallyvale;

/// <summary>Has the pictures below it made while the menu waits for the child, so that the first curtain drops smoothly.</summary>
public sealed class CurtainPictures : Component
{
    /// <summary>Seconds in which the menu's own pictures come first.</summary>
    const float Patience = 1;

    protected override void OnStarted() => Prepare().Forget("the curtain's pictures");

    async Task Prepare()
    {
        await After.Seconds(Patience);
        await World.Pictures.Ready(Owner);
    }
}
