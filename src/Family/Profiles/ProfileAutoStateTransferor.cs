using Zumlo.Profiles.Synchronization.State;
using Zumlo.Synchronization;

namespace ZumloFamily.Runtime.Profiles;

/// <summary>Gives a child the game that was played without a profile, unless its own has come further.</summary>
public sealed class ProfileAutoStateTransferor(IFactory<IProfile, IProfileStateManager> profileStateManagerFactory)
{
    /// <summary>The nameless player of the first releases.</summary>
    public const string LegacyDefaultId = "default_z_family_user";

    public void TryAutoStateTransfer(IProfile profile)
    {
        Log.Info($"TryAutoStateTransfer: {profile.Id}");
        if (profile.Id is LegacyDefaultId or Profile.DefaultId)
            return;

        using var legacy = profileStateManagerFactory.Create(new Profile(LegacyDefaultId, ""));
        using var auto = profileStateManagerFactory.Create(new Profile());
        using var target = profileStateManagerFactory.Create(profile);
        var (autoState, legacyState, own) = (auto.GetState(), legacy.GetState(), target.GetState());
        // A player who never played has a state too, and an empty "auto" must not cost the older one's progress.
        if (new[] { autoState, legacyState }.FirstOrDefault(state => state != null && (own == null || own.CompareTo(state) == 1)) is { } source)
        {
            target.SetState(source);
            Log.Info($"Progression from auto/default profile transferred to profile {profile}");
        }
        if (autoState != null)
            auto.SetState(null);
        if (legacyState != null)
            legacy.SetState(null);
    }
}
