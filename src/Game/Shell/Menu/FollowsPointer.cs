namespace Quillfen.Tallyvale;

/// <summary>Shifts a landscape a little towards the pointer. What is nearer shifts more, and the picture gains depth.</summary>
public sealed class FollowsPointer : Component
{
    const float Haste = 3;

    /// <summary>World units when the pointer is at the edge of the screen.</summary>
    public float m_Reach;

    Vector2 shift;

    protected override void OnFrame()
    {
        var pointer = World.Input.Primary.Position;
        var place = pointer == default ? new(0.5f) : Vector2.Clamp(Camera.Main.ScreenToViewport(pointer), Vector2.Zero, Vector2.One);
        var aim = new Vector2(m_Reach, m_Reach / 2) * (2 * place - Vector2.One);
        shift = Vector2.Lerp(shift, aim, 1 - MathF.Exp(-Haste * Clock.Delta));
        Owner.LocalPosition = new(shift, Owner.LocalPosition.Z);
    }
}
