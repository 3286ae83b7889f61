/*
 * Checks what leaving and resuming the game does to a profile kept in step with a cloud in memory.
 * The constructor puts Mila into the main menu. A test may then upload a newer game through
 * PlayElsewhere, and calls Leave to pause and resume. After some frames it compares up to three
 * copies of the diamonds: the running game's, the one stored on the device and the one in the
 * cloud. PlayElsewhere has to come before the Leave that should notice it.
 */
using Quillfen.Tallyvale.Core;
using Zumlo.CloudStorage;
using Zumlo.Profiles;
using Zumlo.Profiles.Synchronization;
using Zumlo.Profiles.Synchronization.State;
using Zumlo.Synchronization;

namespace Quillfen.Tallyvale.Tests;

/// <summary>Mila plays here, and now and then on another device. The cloud between them lies in memory.</summary>
public sealed class ResumeTests : IDisposable
{
    readonly Household home = new(static settings =>
    {
        settings["profiles"]!["syncMode"] = "Synchronized";
        settings["family"]!["quickGameProfileOnFocusEnabled"] = true;
    }, Household.EmptyScene);
    readonly IProfile mila;

    public ResumeTests()
    {
        home.Manager.LoginAccessController.SetTokenAndUser(LoginAccessControllerStub.FakeToken());
        // The child is chosen before GoToGame, so the game starts with her profile and not with
        // one of its own making.
        home.Manager.ProfileManager.Current = mila = home.AddChild("Mila");
        home.Manager.GoToGame();
        home.WaitForScene(SceneNames.MainMenu);
    }

    /// <summary>
    /// Looked up at each use, because resuming can replace the context. A reference kept from
    /// before would show the old game's diamonds.
    /// </summary>
    static ProfileStatusManager Played => ProfileContextManager.Instance!.ProfileStatusManager!;

    HeadlessGame Game => home.Game;
    ICloudStorageServiceWithRefreshableToken Cloud => (ICloudStorageServiceWithRefreshableToken)home.Manager.ResolveCloudStorageService();
    INetworkStub Network => home.Manager.Settings.ProfileSystemInstaller.NetworkStub;

    public void Dispose() => home.Dispose();

    /// <summary>
    /// The limit lies between 4 and 6 seconds of running time. In the last case the date ends
    /// almost an hour before the departure, and the six seconds still count.
    /// </summary>
    [Theory]
    [InlineData(4, 0, false)]
    [InlineData(6, 0, true)]
    [InlineData(6, -1, true)]
    public void Leaving_sends_the_game_and_only_a_longer_absence_asks_the_cloud_whatever_is_done_to_the_date(int seconds, int hoursAdded, bool asks)
    {
        var context = ProfileContextManager.Instance;
        Played.Status.m_DataDiamondManager.achieved = 1;
        Played.Save();

        Leave(seconds, hoursAdded);
        // At 0.9 seconds the spinner tells whether the cloud is being asked, and at 2.4 it must be
        // gone either way.
        Game.Run(0.9);
        Assert.Equal(asks, home.Manager.Spinner.Visible);
        Game.Run(1.5);

        Assert.False(home.Manager.Spinner.Visible);
        // The cloud holds nothing newer here, so the running game must not be replaced.
        Assert.Same(context, ProfileContextManager.Instance);
        Assert.Equal(1, DiamondsInCloud());
    }

    [Theory]
    [InlineData(SceneNames.MainMenu)]
    [InlineData(SceneNames.Treasure)]
    public void A_game_that_has_come_further_elsewhere_replaces_the_one_that_is_played(string scene)
    {
        Game.Load(scene);
        Game.Run(1);
        PlayElsewhere(2);

        Leave(6);
        // The old game goes on saving its 0 diamonds while the newer one arrives. A save that
        // slipped through would spoil one of the three numbers below.
        KeepSaving(3);

        Assert.Equal((2, 2, 2), (Played.Status.m_DataDiamondManager.achieved, home.DiamondsOf(mila.Id), DiamondsInCloud()));
        Assert.True(home.Manager.ProfileSessionManager.IsPlaying(mila));
        Assert.False(home.Manager.Spinner.Visible);
    }

    /// <summary>
    /// Going back lands in the newer game with 2 diamonds. Jonas begins with 0, while Mila's stored
    /// game keeps her 2.
    /// </summary>
    [Theory]
    [InlineData("Back to the game", 2)]
    [InlineData("Jonas", 0)]
    public void The_question_who_plays_stays_until_it_is_answered_though_a_newer_game_has_arrived(string answer, int diamonds)
    {
        home.AddChild("Jonas");
        PlayElsewhere(2);
        Leave(6);
        KeepSaving(3);

        Game.Click(answer);
        Game.Run(3);

        Assert.Equal((diamonds, 2), (Played.Status.m_DataDiamondManager.achieved, home.DiamondsOf(mila.Id)));
        Assert.DoesNotContain("Back to the game", Game.Texts());
    }

    [Fact]
    public void What_a_child_played_last_is_sent_when_another_takes_over()
    {
        home.AddChild("Jonas");
        Leave(1);
        Game.Run(1);
        // Earned after the return, so the upload made on leaving cannot contain it. The 1 in the
        // cloud has to come from the switch to Jonas.
        Played.Status.m_DataDiamondManager.achieved = 1;
        Played.Save();

        Game.Click("Jonas");
        Game.Run(3);

        Assert.Equal(1, DiamondsInCloud());
    }

    [Fact]
    public void A_slow_cloud_lets_the_child_play_on_and_the_game_is_still_saved()
    {
        var context = ProfileContextManager.Instance;
        PlayElsewhere(2);
        Played.Save();
        Leave(1); // the newer game is seen, and refused
        Game.Run(1);
        // Five seconds outlast the three that run after the next return, so the spinner can only
        // vanish because the waiting was given up.
        Network.Delay = 5;

        Leave(6);
        Game.Run(3);

        Assert.True(home.Logged("Unexpected exception: "));
        Assert.Same(context, ProfileContextManager.Instance);
        Assert.True(home.Manager.ProfileSessionManager.IsPlaying(mila));
        Assert.False(home.Manager.Spinner.Visible);
        Played.Status.m_DataDiamondManager.achieved = 1;
        Played.Save();
        Leave(1);
        Assert.Equal(1, home.DiamondsOf(mila.Id));
    }

    /// <summary>
    /// The seconds pass while the game is paused, and the date moves before it resumes, so both are
    /// in place when the return is handled. With no hours added the date is left as it is.
    /// </summary>
    void Leave(int seconds, int hoursAdded = 0)
    {
        Game.World.SetPaused(true);
        Game.Run(seconds);
        Game.WallClock.Suspend(TimeSpan.FromHours(hoursAdded)); // only the date changes
        Game.World.SetPaused(false);
    }

    // The game that is about to be replaced does its worst.
    void KeepSaving(double seconds)
    {
        // Both are fetched before the replacement, so it is the old game that saves and not its
        // successor.
        var (dying, storages) = (ProfileContextManager.Instance!, Autofac.ResolutionExtensions.Resolve<Vexo.Persistence.DataStorageManager>(Game.World.Scope));
        // Steps of four frames at 60 a second: 3 seconds make 180 frames and 45 rounds.
        for (var frame = 0; frame < 60 * seconds; frame += 4)
        {
            if (dying.IsAlive)
            {
                ScTreasure.Inst?.Save(false);
                dying.ProfileStatusManager!.Save();
                storages.PersistChanges();
            }
            Game.Step(4);
        }
    }

    /// <summary>
    /// Runs a second synchronizer for the same profile against the same cloud. Awaiting
    /// Synchronized ensures the newer game has been uploaded before the test goes on.
    /// </summary>
    void PlayElsewhere(int diamonds)
    {
        using var other = new ProfileStateCloudSynchronizer(mila, new OtherDevice(ProfileHands.GameWith(diamonds)), Cloud, null, null);
        Assert.Equal(SynchronizationState.Synchronized, Game.Await(other.Synchronize(CancellationToken.None)));
    }

    int DiamondsInCloud() => ProfileHands.DiamondsIn(Game.Await(Cloud.Read(mila.GetCloudResourcePath("state"))).File);

    /// <summary>
    /// Offers one fixed game and takes none. SetState fails the test, since a call would mean that
    /// the cloud's game had been preferred to this one.
    /// </summary>
    sealed class OtherDevice(ICommit game) : IProfileStateManager
    {
        public bool HasProgress => true;
        public ICommit? GetState() => game;
        public void SetState(ICommit? commit) => Assert.Fail("Its own game is the newer one.");
        public void StoreOpenGame() { }
        public IDisposable Subscribe(IObserver<ICommit> observer) => this;
        public void Dispose() { }
    }
}
