namespace Quillfen.Engine;

/// <summary>A recorded sound. Its length comes from the file, never from a device. Without a file it is silence.</summary>
public sealed class AudioClip(string name, float length, string? file = null)
{
    public string Name { get; } = name;

    /// <summary>In seconds.</summary>
    public float Length { get; } = length;

    internal string? File { get; } = file;

    /// <summary>Decodes the whole sound beside the game, so that it starts at once when it is played.</summary>
    public Task Load() => World.Current.Sound.Load(this);

    /// <summary>Frees what <see cref="Load"/> has decoded. What still sounds rings out; playing the clip again reads it again.</summary>
    public void Unload() => World.Current.Sound.Unload(this);
}
