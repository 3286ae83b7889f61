using Quillfen.Tallyvale.Core;
using Quillfen.Tallyvale.Tests.Service;
using Zumlo.Profiles;

namespace Quillfen.Tallyvale.Tests;

public sealed class FamilyWeeksTests() : RandomWeeksTests(static seed => new FamilyWeeks(seed));

/// <summary>Mila and Jonas at the two computers of their family. On each of them somebody may also play before a parent has signed in.</summary>
sealed class FamilyWeeks : RandomWeeks
{
    const string Parent = "parent";

    static readonly string[] names = ["Mila", "Jonas"];

    readonly Household home;
    Task browser = Task.CompletedTask;

    public FamilyWeeks(int seed) : base(seed)
    {
        home = Household.Online(service: Service);
        Players =
        [
            .. names.Select(name => new Player(Service.Get<FamilyBackend>().AddChild(Parent, name).Id, name, name == "Jonas" ? Player.ManyDays : 0)),
            new("auto 0", "Somebody on the left"), new("auto 1", "Somebody on the right"),
        ];
        foreach (var player in Players.Take(names.Length))
            Add($"makes way for {player.Name}", 10, () => SitDown(player), () => Playing != player);
        Add("waits for the game", 10, () => Until(() => Playing != null, seconds: 10), () => Playing == null);
        Add("leaves the game", 3, GetUp, () => Playing != null);
        Add("logs the family out", 2, LogOut, () => IsParentHere);
    }

    protected override HeadlessGame Game => home.Game;
    protected override string Folder => home.Folder;
    protected override IReadOnlyList<Player> Players { get; }
    protected override string[] Servers => ["/", FamilyBackend.Users, OAuthServer.TokenPath, Storage.SignedAccess, BlobRelay.Path];

    protected override Player? Playing => home.Manager.ProfileSessionManager.GetCurrent() is not { } session ? null
        : session.Profile.Id == Profile.DefaultId ? Players[names.Length + Here]
        : Players.First(player => player.Id == session.Profile.Id);

    bool IsParentHere => home.Manager is { LoginAccessController.LoggedIn: true, Session.Data: { IsStubUser: false, userId: Parent } };

    public override void Dispose()
    {
        home.Dispose();
        base.Dispose();
    }

    protected override bool IsNameless(Player player) => player.Id.StartsWith(Profile.DefaultId, StringComparison.Ordinal);

    protected override IEnumerable<(int Place, string Folder)> FoldersOf(Player player) =>
        base.FoldersOf(player).Where(folder => !IsNameless(player) || player == Players[names.Length + folder.Place]);

    protected override bool CanSend(Player player) =>
        IsParentHere && home.Manager.ProfileManager.Get(player.Id) is { } child && !IsRefused(child, home.Manager.ProfileSynchronizerManager);

    protected override byte[]? InCloud(Player player) => IsNameless(player) ? null : Cloud.Read(Parent, PathOf(player));
    protected override void WriteToCloud(Player player, byte[] game, Dictionary<string, string> metadata) => Cloud.Write(Parent, PathOf(player), game, metadata);
    protected override void Restart(Action meanwhile, TimeSpan later) => home.Restart(later, meanwhile);

    static string PathOf(Player player) => $"{player.Id}/com.quillfen.tallyvale/state";

    /// <summary>Through the parents' area, by its buttons.</summary>
    protected override void SitDown(Player player)
    {
        Keep();
        var (mustLeave, lastPage) = (true, Clock.Time);
        var arrives = Until(() =>
        {
            if (Game.World.Scenes.Find<SceneTransitioner>() != null || Game.World.Scenes.Find<GOLoader>() != null)
                return false;
            if (Playing == player)
                return true;
            if (Game.OpenedPages is [.., var page])
            {
                (browser, lastPage) = (OAuthServer.Pick(page, Parent), Clock.Time);
                Game.OpenedPages.Clear();
            }
            StandStillFor(browser);
            if (Playing != null && mustLeave)
            {
                mustLeave = false;
                home.Manager.GoToGameMenu();
            }
            else if (Game.Texts().Contains("For grown-ups"))
                Game.Type("1985");
            else
                Press(browser.IsCompleted && Clock.Time > lastPage + 15 ? "Cancel" : "", player.Name, "Log in", "OK", "Try again", "Continue");
            return false;
        }, seconds: Weather.IsBad ? 20 : 60);
        if (!arrives)
            Excuse($"{player.Name} cannot play");
    }

    void Press(params string[] buttons)
    {
        foreach (var words in buttons)
            if (Game.World.Scenes.FindAll<Button>().Find(button => button.Caption == words && Game.World.Controls.IsInReach(button)) is { } button)
            {
                Game.Click(button);
                return;
            }
    }

    protected override void GetUp()
    {
        Keep();
        home.Manager.GoToGameMenu();
        Until(() => Playing == null, seconds: 10);
    }

    /// <summary>What was played without a name is put aside with the rest: no other family may find it.</summary>
    void LogOut()
    {
        GetUp();
        var isOut = Until(() =>
        {
            if (Game.Texts().Contains("For grown-ups"))
                Game.Type("1985");
            else if (Game.World.Scenes.FindAll<Button>().Find(static button => button.Owner.Name == "Logout") is { } button && Game.World.Controls.IsInReach(button))
                Game.Click(button);
            else
                Press("OK", "Try again");
            return !IsParentHere;
        }, seconds: 20);
        if (isOut)
        {
            Forget(Players[names.Length + Here]);
            var canPlay = Until(() =>
            {
                Press("Not now"); // where the sign-in had run out before
                return Playing != null;
            }, seconds: 20);
            if (!canPlay)
                Assert.Fail($"After the logout nobody can play. There is {home.Shown}: {string.Join(" | ", Game.Texts())}");
        }
        else if (!Weather.IsBad)
            Assert.Fail($"Nobody can log out. There is {home.Shown}: {string.Join(" | ", Game.Texts())}");
    }
}
