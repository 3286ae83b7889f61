namespace Quillfen.Tallyvale;

/// <summary>An object that stands for a point of a drawing.</summary>
public interface IVec2
{
    Vector2 Vec2 { get; set; }
}
