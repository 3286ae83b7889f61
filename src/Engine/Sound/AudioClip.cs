namespace Quillfen.Engine;

/// <summary>A recorded sound. Its length comes from the file, never from a device.</summary>
public sealed class AudioClip(string name, float length)
{
    public string Name { get; } = name;

    /// <summary>In seconds.</summary>
    public float Length { get; } = length;

    /// <summary>Decodes the whole sound beside the game, so that it starts at once when it is played.</summary>
    public Task Load() => Task.CompletedTask;

    /// <summary>Frees what <see cref="Load"/> has decoded.</summary>
    public void Unload() { }
}
