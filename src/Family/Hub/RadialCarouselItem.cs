namespace Zumlo.Family;

/// <summary>
/// An island of the hub. Its object stands in the middle of the wheel and turns as its cell of the carousel slides;
/// name and play button shrink away as it leaves the top.
/// </summary>
public sealed class RadialCarouselItem : Component
{
    /// <summary>On a screen of this width the islands stand as <see cref="itemXPosToAngleRatio"/> says; on a wider one farther apart.</summary>
    public const float ReferenceWidth = 15.4f;

    static readonly Vector2 reachSize = new(5, 9.5f);

    /// <summary>In world units, as the distances are.</summary>
    public float logoYMovement = 4, logoScaleOverDistanceRatio = 2, playButtonScaleOverDistanceRatio = 2;

    public float itemXPosToAngleRatio = 1.3f;
    public required SceneObject logo, playButton, present, includedText;
    public required SceneObject[] islandParts;

    /// <summary>The cell's button is pressed where the island is seen, not where the cell lies.</summary>
    readonly SceneObject reach = new("Reach") { new BoxCollider(reachSize.X, reachSize.Y) };

    Canvas canvasScaler = null!;
    Vector3 logoInitialScale, logoInitialPosition, playButtonInitialScale;

    public SceneObject? LinearCarouselReferenceItem { get; private set; }
    public Sprite? ButtonTarget => playButton.Get<Sprite>();

    protected override void OnStarted()
    {
        canvasScaler = Owner.GetAbove<Canvas>() ?? throw new InvalidOperationException($"{this} must lie on a screen.");
        (logoInitialScale, logoInitialPosition, playButtonInitialScale) = (logo.LocalScale, logo.LocalPosition, playButton.LocalScale);
    }

    // Late: the carousel has moved by then.
    protected override void OnLateFrame()
    {
        if (LinearCarouselReferenceItem is not { Position.X: var x })
            return;
        var spacing = itemXPosToAngleRatio + (1 - ReferenceWidth / canvasScaler.Size.X);
        var away = Math.Abs(x) / logoScaleOverDistanceRatio;
        Owner.LocalAngles = new(0, 0, -x * spacing);
        logo.LocalScale = logoInitialScale * Math.Max(0, 1 - away);
        logo.LocalPosition = logoInitialPosition - Vector3.UnitY * logoYMovement * Math.Min(logoYMovement, away);
        playButton.LocalScale = playButtonInitialScale * Math.Max(0, 1 - Math.Abs(x) / playButtonScaleOverDistanceRatio);
        reach.Position = new(present.Position.X, 0, reach.Position.Z);
    }

    public void Initialize(SceneObject referenceItem, bool isAppInstalled)
    {
        LinearCarouselReferenceItem = referenceItem;
        referenceItem.Add(reach);
        includedText.SetParent(logo);
        present.Active = includedText.Active = !isAppInstalled;
        foreach (var part in islandParts)
            part.Active = isAppInstalled;
    }
}
