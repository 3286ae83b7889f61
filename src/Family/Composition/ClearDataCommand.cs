using Quillfen.Commands;
using ZumloFamily.Runtime.Profiles;

namespace Zumlo.Family;

/// <summary>Forgets the children's places, the game without a child and the unsent milestones, so that the next parent does not get the last family's.</summary>
public sealed class ClearDataCommand : CommandAsset
{
    public override Task Execute(CancellationToken token = default, IProgress<float>? progress = null)
    {
        // At a start there is no list yet: it will be read from a storage that has just been emptied.
        // The very first start comes here too, perhaps with the game of an early release. That one stays.
        if (World.Current.Scenes.Find<ZumloFamilyManager>() is { ProfileManager: { } profiles } manager)
        {
            profiles.Clear();
            manager.Session.Storage.LeaveNoTrace();
            ProfileAutoStateTransferor.PutAside();
        }
        ZumloEventManager.ForgetAll();
        return Task.CompletedTask;
    }
}
