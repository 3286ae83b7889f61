using System.Diagnostics.CodeAnalysis;
using Zumlo.Synchronization;

namespace Zumlo.Profiles;

/// <summary>One period of play.</summary>
public interface IProfilePlaySession
{
    bool IsPlaying { get; }
    void Pause();
    void Resume();
    void End();
}

/// <summary>Where playing under one profile is started, reloaded and quit.</summary>
public interface IProfileSession
{
    IProfile Profile { get; }

    /// <summary>The period of play that runs, if any.</summary>
    IProfilePlaySession? PlaySession { get; }

    Task<IProfilePlaySession?> Start();
    Task<IProfilePlaySession?> Reload();
    Task<IProfilePlaySession?> Quit();
    Task<IProfilePlaySession?> TearDown();
    void Setup();
}

/// <summary>Keeps one session for every profile.</summary>
public interface IProfileSessionManager : IFactory<IProfile, IProfileSession>, IDisposable
{
    IEnumerable<IProfileSession> Sessions { get; }
}

public static class IProfileSessionExtensions
{
    public static bool IsPlaying(this IProfileSession session) => session.PlaySession is { IsPlaying: true };
}

public static class IProfileSessionManagerExtensions
{
    /// <summary>The session that is playing.</summary>
    public static IProfileSession? GetCurrent(this IProfileSessionManager manager) =>
        manager.Sessions.FirstOrDefault(static session => session.IsPlaying());

    public static bool TryGet(this IProfileSessionManager manager, IProfile profile, [NotNullWhen(true)] out IProfileSession? session) =>
        (session = manager.Sessions.FirstOrDefault(one => one.Profile.Equals(profile))) != null;

    public static IProfileSession GetOrCreate(this IProfileSessionManager manager, IProfile profile) =>
        manager.TryGet(profile, out var session) ? session : manager.Create(profile);

    public static bool IsPlaying(this IProfileSessionManager manager, IProfile profile) =>
        manager.TryGet(profile, out var session) && session.IsPlaying();

    /// <summary>Plays under one profile: every other session loses its play session first.</summary>
    public static async Task<IProfilePlaySession?> Start(this IProfileSessionManager manager, IProfile profile)
    {
        foreach (var session in manager.Sessions.ToArray())
            await session.TearDown();
        return await manager.GetOrCreate(profile).Start();
    }

    public static Task<IProfilePlaySession?> Quit(this IProfileSessionManager manager, IProfile profile) => manager.GetOrCreate(profile).Quit();
}
