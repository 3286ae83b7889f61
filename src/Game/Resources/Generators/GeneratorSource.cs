namespace Quillfen.Tallyvale;

/// <summary>A spot where a producer puts a new item.</summary>
public class GeneratorSource : Component
{
    public virtual Vector3 GetNewItemLocalPosition() => new(Chance.Between(-0.5f, 0.5f), Chance.Between(-0.5f, 0.5f), -0.1f);

    public virtual Vector3 GetNewItemPosition() => Owner.ToWorld(GetNewItemLocalPosition());
}
