namespace Quillfen.Engine;

/// <summary>A recorded sound. Its length comes from the file, never from a device.</summary>
public sealed class AudioClip(string name, float length)
{
    public string Name { get; } = name;

    /// <summary>In seconds.</summary>
    public float Length { get; } = length;
}
