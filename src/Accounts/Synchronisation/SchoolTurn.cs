using Zumlo.Synchronization;

namespace Quillfen.AccountServices.Profiles.Synchronization;

/// <summary>A student's turn at a shared computer. The cloud knows each by a token of its own, and renews the login only when it refuses that.</summary>
public sealed class SchoolTurn(Lazy<ISynchronizerManager<IProfile>> synchronizers, Lazy<IProfileSessionManager> sessions) : GameTurn
{
    protected override IProfileSessionManager Sessions => sessions.Value;

    protected override ISynchronizer<IProfile>? CloudOf(IProfile profile) => synchronizers.Value.TryGet(profile, out var found) ? found : null;

    protected override async Task<bool> Synchronize(IProfile profile)
    {
        await GameOf(profile)!.SynchronizeWithRenewal();
        return true;
    }
}
