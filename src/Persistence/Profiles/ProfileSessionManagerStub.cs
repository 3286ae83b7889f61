namespace Zumlo.Profiles;

/// <summary>Sessions that only note who plays, and open no scene. Nothing in the game uses this class.</summary>
public sealed class ProfileSessionManagerStub(IProfileManager profileManager) : ProfileSessionManager(profileManager)
{
    protected override IProfileSession CreateProfileContext(IProfile profile) => new Session(profile);

    public sealed class Session(IProfile profile) : ProfileSession(profile)
    {
        static int nextId;

        readonly int id = nextId++;

        public override string ToString() => $"Session({id}, {Profile})";

        public override Task<IProfilePlaySession?> Start()
        {
            Setup();
            return Task.FromResult(PlaySession);
        }

        public override Task<IProfilePlaySession?> Reload() => Start();

        public override Task<IProfilePlaySession?> Quit()
        {
            PlaySession?.End();
            return TearDown();
        }
    }
}
