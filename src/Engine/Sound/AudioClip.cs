namespace Quillfen.Engine;

/// <summary>A recorded sound. Its length comes from the recording, never from a device. Without one it is silence.</summary>
public sealed class AudioClip(string name, float length, string? file = null)
{
    AudioClip(string name, Samples samples) : this(name, samples.Length) => Samples = samples;

    public string Name { get; } = name;

    /// <summary>In seconds.</summary>
    public float Length { get; } = length;

    internal string? File { get; } = file;

    /// <summary>The sound itself, when it comes from no file.</summary>
    internal Samples? Samples { get; }

    /// <summary>A short sound from the web, which is kept in memory.</summary>
    public static AudioClip FromMpeg(string name, byte[] data) => new(name, Samples.FromMpeg(data));

    /// <summary>A short sound of 16 bits that another program has made.</summary>
    public static AudioClip FromWave(string name, byte[] data) => new(name, Samples.FromWave(data));

    /// <summary>Decodes the whole sound beside the game, so that it starts at once when it is played.</summary>
    public Task Load() => World.Current.Sound.Load(this);

    /// <summary>Frees what <see cref="Load"/> has decoded. What still sounds rings out; playing the clip again reads it again.</summary>
    public void Unload() => World.Current.Sound.Unload(this);
}
