namespace Quillfen.Tallyvale.Core.Animation;

/// <summary>Carries a bird or a cloud across the sky from left to right, again and again, wherever the child looks.</summary>
public sealed class Passing : Component
{
    /// <summary>In world units a second.</summary>
    public float Speed = 1;

    /// <summary>How far from the middle of the screen it ends one crossing and begins the next.</summary>
    public float Reach = 16;

    protected override void OnFrame()
    {
        var place = Owner.Position;
        var middle = Camera.Main.Owner.Position.X;
        place.X = middle + MathF.IEEERemainder(place.X + Speed * Clock.Delta - middle, 2 * Reach);
        Owner.Position = place;
    }
}
