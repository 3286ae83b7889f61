namespace Quillfen.Tallyvale;

/// <summary>Lies where the tap was that has opened a window: a second one is not for what is there now. Every other place can be tapped at once.</summary>
sealed class DoubleClickShield : Component
{
    const float Radius = 1, Seconds = 0.5f;

    double shownAt;

    /// <summary>Belongs to the object that is switched on with the window.</summary>
    public static SceneObject Build() => new("Shield", z: -2) { new CircleCollider(Radius), new DoubleClickShield() };

    protected override void OnEnabled()
    {
        shownAt = Clock.Time;
        Owner.Position = Camera.Main.ScreenToWorld(World.Input.Primary.Position) with { Z = Owner.Position.Z };
    }

    protected override void OnFrame() => Get<Collider>()!.Enabled = Clock.Time - shownAt < Seconds;
}
