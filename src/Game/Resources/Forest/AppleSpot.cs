namespace Quillfen.Tallyvale;

/// <summary>A twig of a crown. Chance moves its apple only a little, so that it never hangs beside the leaves.</summary>
sealed class AppleSpot : GeneratorSource
{
    public override Vector3 GetNewItemLocalPosition() => base.GetNewItemLocalPosition() * new Vector3(0.15f, 0.15f, 1);
}
