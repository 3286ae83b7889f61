namespace Quillfen.Engine;

/// <summary>Where sound goes: the speakers, or nowhere when there are none.</summary>
public interface ISoundOutput : IDisposable
{
}

/// <summary>Plays nothing; every sound still keeps its length and its position.</summary>
public sealed class SilentOutput : ISoundOutput
{
    public void Dispose() { }
}

/// <summary>All sounds that play now.</summary>
public sealed class Sound(ISoundOutput output) : IDisposable
{
    internal void Step() { }

    /// <summary>While paused every sound stands still and goes on afterwards where it was.</summary>
    public void SetPaused(bool paused) { }

    public void Dispose() => output.Dispose();
}
