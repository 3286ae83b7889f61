/*
 * Fills the list of profiles and sets it rolling over several polls of Fill. The call that finds
 * no profiles adds twenty and starts to load the list's scene; once that scene is active, a later
 * call starts the rolling and returns true.
 */
using Autofac;
using Quillfen.AccountServices;
using Zumlo.Profiles;
using Zumlo.Profiles.Synchronization;

namespace Quillfen.Tallyvale.Benchmark;

/// <summary>The teacher's list with every place taken, rolling.</summary>
static class FullClassroom
{
    const int Children = 20;

    /// <summary>False until the list is shown.</summary>
    public static bool Fill()
    {
        var (scenes, profiles) = (World.Current.Scenes, World.Current.Scope.Resolve<ISyncProfileManager>());
        if (scenes.Active.Name == AccountScenes.ProfileManagement)
            return RollingList.Start(secondsEachWay: 20);
        // The scene is still loading: without this check each poll would add twenty more.
        if (profiles.Count > 0)
            return false;
        for (var i = 1; i <= Children; i++)
        {
            var profile = new Profile(Guid.NewGuid().ToString(), $"Child {i}");
            profile.SetAvatar("avatar-fox");
            profile.AddLocalGroup();
            profiles.Add(profile);
        }
        scenes.Load(AccountScenes.ProfileManagement).Forget("the list of the children");
        return false;
    }
}
