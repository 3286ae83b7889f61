namespace Quillfen.Tallyvale;

/// <summary>What the animations of the cave's decoration tell the stage. While the train rides in, the camera goes with it.</summary>
[HookOrder(-10)] // moves the camera before everything that is placed by it
public sealed class DiamondDecor : Component
{
    /// <summary>Where in the hall the train sets out, and where it stops.</summary>
    public const float InTunnel = 21, AtStop = -5.2f;

    bool followsTrain;
    SceneObject train = null!;

    static DiamondStage Cave => ScTreasure.Inst!.GetStage<DiamondStage>()!;

    protected override void OnStarted() => train = Owner.Child("Train");

    protected override void OnFrame()
    {
        if (followsTrain)
            Stage.Focus(Vector3.Lerp(DiamondStage.Station, Cave.animationCameraTargetPosition, (InTunnel - train.LocalPosition.X) / (InTunnel - AtStop)));
    }

    protected override void OnDisabled() => followsTrain = false;

    public void BeginAubergineGoToChest()
    {
        followsTrain = true;
        Cave.BeginRide();
    }

    public void EndAubergineGoToChest()
    {
        followsTrain = false;
        Stage.Focus(Cave.animationCameraTargetPosition);
        Cave.EndRide();
    }

    public void ActivateTheEndPanel() => Cave.ShowEnd(true);
}
