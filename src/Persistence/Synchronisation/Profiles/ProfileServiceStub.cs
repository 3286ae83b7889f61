using System.Globalization;

namespace Zumlo.Profiles.Synchronization;

/// <summary>Stands in for the server's list of players: in memory, and answering after a short while of game time.</summary>
public sealed class ProfileServiceStub(IEnumerable<Profile> profiles, float delay = 0.25f) : IProfileService
{
    readonly List<Profile> profiles = [.. profiles];

    public async Task<IProfile> Create(string nickname, CancellationToken token)
    {
        await After.Seconds(delay, token);
        // After a deletion the count can be an id in use, and with it another child's file.
        var id = Enumerable.Range(profiles.Count, profiles.Count + 1)
            .Select(static number => number.ToString(CultureInfo.InvariantCulture))
            .First(free => !profiles.Exists(profile => profile.Id == free));
        profiles.Add(new(id, nickname));
        return profiles[^1];
    }

    public async Task<IProfile> Delete(IProfile profile, CancellationToken token)
    {
        profiles.RemoveAll((await Get(profile.Id, token)).Equals);
        return profile;
    }

    public async Task<IProfile> Update(IProfile profile, CancellationToken token)
    {
        var stored = await Get(profile.Id, token);
        stored.Nickname = profile.Nickname;
        return profile;
    }

    public async Task<IProfile> Get(string id, CancellationToken token)
    {
        await After.Seconds(delay, token);
        return profiles.Find(profile => profile.Id == id) ?? throw new ArgumentException("This should be a status code");
    }

    public async Task<List<IProfile>> GetProfiles(CancellationToken token)
    {
        await After.Seconds(delay, token);
        return [.. profiles.Select(static profile => new Profile(profile.Id, profile.Nickname))];
    }
}
