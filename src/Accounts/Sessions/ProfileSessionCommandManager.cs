using Quillfen.AccountServices.Profiles.Synchronization;
using Quillfen.Commands;
using Zumlo.Synchronization;

namespace Quillfen.AccountServices;

/// <summary>Keeps a session for each profile, in which commands enter and leave the game.</summary>
public sealed class ProfileSessionCommandManager(IProfileManager profileManager, IFactory<IProfile, IProfileSession> factory) : ProfileSessionManager(profileManager)
{
    protected override IProfileSession CreateProfileContext(IProfile profile) => factory.Create(profile);

    /// <summary>Runs each command behind a cover. One that fails is logged and passed on, and the cover lifts all the same.</summary>
    public sealed class Session(IProfile profile, Session.Settings settings, ITransitioner transitioner, SchoolTurn? turn = null) : ProfileSession(profile)
    {
        public sealed class Settings
        {
            public required ICommand start, reload, quit;
            public ICommand? tearDown;
            public bool transitionEnabled = true;
        }

        Task<IProfilePlaySession?> arrival = Task.FromResult<IProfilePlaySession?>(null), departure = Task.FromResult<IProfilePlaySession?>(null);

        public override Task<IProfilePlaySession?> Start() => arrival = Enter(settings.start, turn);

        /// <summary>The cover of the start lifts first. Who is leaving already finds the newer game at the next start.</summary>
        public override async Task<IProfilePlaySession?> Reload()
        {
            await After.Until(() => arrival.IsCompleted);
            return PlaySession == null ? throw NoPlaySession() : await (departure.IsCompleted ? Enter(settings.reload, cloud: null) : departure);
        }

        /// <summary>A second press while the cover closes changes nothing.</summary>
        public override Task<IProfilePlaySession?> Quit() => departure.IsCompleted ? departure = Leave() : departure;

        /// <summary>The child plays until the command has saved the game: before that, an older one from the cloud could take the place of its file.</summary>
        async Task<IProfilePlaySession?> Leave()
        {
            var left = PlaySession ?? throw NoPlaySession();
            await Run(async () =>
            {
                await settings.quit.Execute();
                left.Pause();
                PlaySession = null;
            });
            turn?.End(Profile);
            return left;
        }

        public override async Task<IProfilePlaySession?> TearDown()
        {
            if (settings.tearDown != null)
                await settings.tearDown.Execute();
            return await base.TearDown();
        }

        async Task<IProfilePlaySession?> Enter(ICommand command, SchoolTurn? cloud)
        {
            await Run(async () =>
            {
                if (cloud != null)
                    await cloud.Begin(Profile);
                Setup();
                await command.Execute();
            });
            return PlaySession;
        }

        async Task Run(Func<Task> work)
        {
            try
            {
                await (settings.transitionEnabled ? transitioner.Behind(work) : work());
            }
            catch (Exception e) when (e is not OperationCanceledException)
            {
                Log.Fault(e, $"the session of {Profile}");
                throw;
            }
        }

        InvalidOperationException NoPlaySession() => new($"no play session for profile {Profile}");
    }
}
