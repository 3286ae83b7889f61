namespace Zumlo.Profiles;

/// <summary>Playing under one profile. Each service layer says how it starts, reloads and quits.</summary>
public abstract class ProfileSession(IProfile profile) : IProfileSession
{
    public IProfile Profile { get; } = profile;
    public IProfilePlaySession? PlaySession { get; protected set; }

    public virtual void Setup() => PlaySession = new ProfilePlaySession(Profile);

    public abstract Task<IProfilePlaySession?> Start();
    public abstract Task<IProfilePlaySession?> Reload();
    public abstract Task<IProfilePlaySession?> Quit();

    /// <summary>Lets go of the play session without ending it.</summary>
    public virtual Task<IProfilePlaySession?> TearDown()
    {
        var detached = PlaySession;
        PlaySession = null;
        return Task.FromResult(detached);
    }
}

/// <summary>One period of play, running from the moment it is made.</summary>
public sealed class ProfilePlaySession(IProfile profile) : IProfilePlaySession
{
    public IProfile Profile { get; } = profile;
    public DateTime StartDateTime { get; } = Clock.UtcNow;
    public DateTime? EndDateTime { get; private set; }
    public WallStopwatch Stopwatch { get; } = WallStopwatch.StartNew();

    public bool IsPlaying => Stopwatch.IsRunning;

    public void Pause() => Stopwatch.Stop();
    public void Resume() => Stopwatch.Start();

    public void End()
    {
        Stopwatch.Stop();
        EndDateTime = Clock.UtcNow;
    }
}
