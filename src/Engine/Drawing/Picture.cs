namespace Quillfen.Engine;

/// <summary>A picture of the game. Its size is known at once; its pixels come when it is about to be seen.</summary>
public sealed class Picture
{
    internal Picture(string name) => Name = name;

    public string Name { get; }

    /// <summary>Extent in world units around the origin of the file.</summary>
    public Box Bounds { get; }
}
