using Autofac;
using Quillfen.AccountServices;
using Zumlo.Profiles;
using Zumlo.Profiles.Synchronization;

namespace Quillfen.Tallyvale.Benchmark;

/// <summary>The teacher's list with every place taken, rolling.</summary>
static class FullClassroom
{
    const int Children = 20;

    /// <summary>Always true: the scene is playable from here on.</summary>
    public static bool Fill()
    {
        var profiles = World.Current.Scope.Resolve<ISyncProfileManager>();
        for (var i = 1; i <= Children; i++)
        {
            var profile = new Profile(Guid.NewGuid().ToString(), $"Child {i}");
            profile.SetAvatar("avatar-fox");
            profile.AddLocalGroup();
            profiles.Add(profile);
        }
        return RollingList.Start();
    }
}
