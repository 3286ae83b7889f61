using Quillfen.Commands;

namespace ZumloFamily.Profiles;

/// <summary>One session for each child. What starting and leaving mean is up to the game's commands.</summary>
public sealed class ProfileSessionManager(IProfileManager profiles, ICommand startProfile, ICommand quitProfile, ICommand reloadProfile, ICommand? teardownProfile)
    : Zumlo.Profiles.ProfileSessionManager(profiles)
{
    protected override IProfileSession CreateProfileContext(IProfile profile) => new Session(profile, startProfile, quitProfile, reloadProfile, teardownProfile);

    public sealed class Session(IProfile profile, ICommand start, ICommand quit, ICommand reload, ICommand? teardown) : ProfileSession(profile)
    {
        /// <summary>The child plays before the game's scene comes: that scene asks who does.</summary>
        public override async Task<IProfilePlaySession?> Start()
        {
            Setup();
            await start.Execute();
            return PlaySession;
        }

        public override async Task<IProfilePlaySession?> Reload()
        {
            if (PlaySession == null)
                throw new InvalidOperationException("no play session");
            await reload.Execute();
            Setup();
            return PlaySession;
        }

        public override async Task<IProfilePlaySession?> Quit()
        {
            await quit.Execute();
            return await base.TearDown();
        }

        public override async Task<IProfilePlaySession?> TearDown()
        {
            if (teardown != null)
                await teardown.Execute();
            return await base.TearDown();
        }
    }
}
