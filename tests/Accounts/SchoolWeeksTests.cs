using Quillfen.AccountServices.Profiles.Synchronization;
using Quillfen.Tallyvale.Tests.Service;
using Vexo.LoginAccess;
using Zumlo.Synchronization;
using static Quillfen.Tallyvale.Tests.TeacherSteps;

namespace Quillfen.Tallyvale.Tests;

public sealed class SchoolWeeksTests() : RandomWeeksTests(static seed => new SchoolWeeks(seed));

/// <summary>Mia and Noah at two computers of the school: signed in by themselves, or in the list of their teacher.</summary>
sealed class SchoolWeeks : RandomWeeks
{
    readonly SchoolComputer pc;
    Task browser = Task.CompletedTask;

    public SchoolWeeks(int seed) : base(seed)
    {
        pc = new(Service);
        Players = [new("mia", "Mia"), new("noah", "Noah", Player.ManyDays)];
        foreach (var player in Players)
            Add($"makes way for {player.Name}", 10, () => SitDown(player), () => Playing != player);
        Add("makes way for the teacher", 4, () => SignIn("teacher"), () => !IsTeacherHere);
        Add("leaves the game", 5, GetUp, () => Playing != null);
        Add("logs out", 5, () => LogOut(Any([true, false])), () => pc.Login.LoggedIn);
    }

    protected override HeadlessGame Game => pc.Game;
    protected override string Folder => pc.Folder;
    protected override IReadOnlyList<Player> Players { get; }
    protected override Player? Playing => pc.Sessions.GetCurrent() is { } session ? Players.First(player => player.Id == session.Profile.Id) : null;
    protected override string[] Servers => ["/", "/api", "/api/v2/profiles", OAuthServer.TokenPath, Storage.SignedAccess, BlobRelay.Path];

    bool IsTeacherHere => pc.Login.LoggedIn && pc.Resolve<IUserTypeManager>().UserType == UserType.Teacher;

    public override void Dispose()
    {
        pc.Dispose();
        base.Dispose();
    }

    protected override bool CanSend(Player player) => pc.Login.LoggedIn && pc.Profiles.Get(player.Id) is { } profile && !IsRefused(profile, pc.Resolve<ISynchronizerManager<IProfile>>());
    protected override byte[]? InCloud(Player player) => Cloud.Read(player.Id, StatePath);
    protected override void WriteToCloud(Player player, byte[] game, Dictionary<string, string> metadata) => Cloud.Write(player.Id, StatePath, game, metadata);
    protected override void Restart(Action meanwhile, TimeSpan later) => pc.Restart(meanwhile, later);

    protected override void SitDown(Player player)
    {
        if (!IsTeacherHere)
        {
            SignIn(player.Id);
            return;
        }
        GetUp();
        try
        {
            if (pc.Profiles.Get(player.Id) == null)
                Bring(player);
            Finish(pc.Sessions.Start(pc.Profiles.Get(player.Id)!));
        }
        catch (ProfileSynchronizationException) when (Weather.IsBad || IsDiskFull)
        {
            Note($"   {player.Name} cannot be fetched");
        }
    }

    protected override void GetUp()
    {
        Keep();
        if (IsTeacherHere && pc.Sessions.GetCurrent() is { } session)
            Finish(session.Quit());
        else if (pc.Login.LoggedIn && Playing != null)
            LogOut(isForced: true);
    }

    void Bring(Player player)
    {
        var profile = new Profile(player.Id, player.Name);
        profile.SetAvatar("avatar-fox");
        profile.SetCultureName("en-US");
        Finish(pc.Profiles.SynchronizedAdd(profile, CancellationToken.None));
    }

    /// <summary>From wherever the computer stands, by its buttons. Somebody else is logged out, also one whose browser answers only now.</summary>
    void SignIn(string person)
    {
        var (pages, isStudent, lastPage) = (Game.OpenedPages.Count, person != "teacher", Clock.Time);
        var arrives = Until(() =>
        {
            if (pc.IsCovered)
                return false;
            if (pc.Login.CurrentUser?.Id != person && (pc.Scene != AccountScenes.Login || pc.Shows("Welcome back")))
                LogOut(isForced: true);
            if (isStudent ? Playing?.Id == person : IsTeacherHere && pc.Scene == AccountScenes.MainMenu)
                return true;
            if (Game.OpenedPages.Count > pages)
            {
                (pages, lastPage) = (Game.OpenedPages.Count, Clock.Time);
                browser = OAuthServer.Pick(Game.OpenedPages[^1], person);
            }
            StandStillFor(browser);
            Press(browser.IsCompleted && Clock.Time > lastPage + 15 ? "Cancel" : "", "OK", "That’s me!", "Play", isStudent ? "I am a student" : "I am a teacher");
            return false;
        }, seconds: Weather.IsBad ? 20 : 120);
        if (arrives)
            Run(0.5);
        else
            Excuse($"{person} cannot sign in");
    }

    void Press(params string[] buttons)
    {
        if (pc.Scene != AccountScenes.Login)
            return;
        foreach (var button in Game.World.Scenes.FindAll<Button>())
            if (buttons.Contains(button.Caption) || button.Owner.Name == "Play" && buttons.Contains("Play"))
                if (Game.World.Controls.IsInReach(button))
                {
                    Game.Click(button);
                    return;
                }
    }

    void LogOut(bool isForced)
    {
        if (!pc.Login.LoggedIn)
            return;
        Keep();
        try
        {
            Finish(pc.Login.Logout(CancellationToken.None));
        }
        catch (LoginAccessException e)
        {
            if (IsAllWell)
                throw;
            Note($"   The logout fails: {e.Message}");
            if (!isForced)
                return;
            Note("   Log out anyway");
            Finish(pc.Login.ForceLogout());
        }
        Until(() => pc.Scene == AccountScenes.Login && !pc.IsCovered);
    }
}
