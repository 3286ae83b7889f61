using Quillfen.Commands;

namespace Zumlo.Family;

/// <summary>Forgets the children's places and their unsent milestones, so that the next parent does not see the last family's.</summary>
public sealed class ClearDataCommand : CommandAsset
{
    public override Task Execute(CancellationToken token = default, IProgress<float>? progress = null)
    {
        // At a start there is no list yet: it will be read from a storage that has just been emptied.
        if (World.Current.Scenes.Find<ZumloFamilyManager>() is { ProfileManager: { } profiles } manager)
        {
            profiles.Clear();
            manager.Session.Storage.LeaveNoTrace();
        }
        ZumloEventManager.ForgetAll();
        return Task.CompletedTask;
    }
}
