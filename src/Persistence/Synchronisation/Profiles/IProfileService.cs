namespace Zumlo.Profiles.Synchronization;

/// <summary>The server's list of a user's players.</summary>
public interface IProfileService
{
    /// <summary>A new player, with the id that the server gave it.</summary>
    Task<IProfile> Create(string nickname, CancellationToken token);

    Task<IProfile> Delete(IProfile profile, CancellationToken token);

    /// <summary>Stores the nickname.</summary>
    Task<IProfile> Update(IProfile profile, CancellationToken token);

    Task<IProfile> Get(string id, CancellationToken token);
    Task<List<IProfile>> GetProfiles(CancellationToken token);
}
