/*
 * Exercises the bubbles of the main menu: how they react to a finger, what they open, and how they
 * depend on the parents' area. The constructor builds one bubble with a hidden window and a scene
 * name, which the tests change as they need. Whether the parents have an area is decided by a
 * static layer, so tests that need one put their own Layer there before they add the objects that
 * ask for it. A started change of scene shows in shell.Curtain.
 */
using Quillfen.Tallyvale.Utilities;

namespace Quillfen.Tallyvale.Tests;

public sealed class MainMenuTests : IDisposable
{
    readonly ShellGame shell = new();
    readonly Touchable touch = new();
    readonly SceneObject window = new("Window", active: false);
    readonly BubbleChild bubble;

    public MainMenuTests()
    {
        // "Nowhere" is not a defined scene, so letting go of this bubble must open the window
        // without bringing down a curtain.
        bubble = new() { m_Tch = touch, m_WinToOpen1 = window, m_SceneToLoad = "Nowhere" };
        shell.Game.Add(window);
        // With a scale of 2 the tests can tell a bubble that returns to its own size from one that
        // is set to 1.
        shell.Game.Add(new("Bubble", scale: 2) { bubble, touch, new CircleCollider(1) });
        bubble.Init();
        shell.Game.Step();
    }

    public void Dispose()
    {
        // The field is static and would carry this test's layer into the next one.
        AppContextLayerHelper.implementation = null;
        shell.Dispose();
    }

    [Fact]
    public void A_bubble_gives_way_under_the_finger_and_opens_its_window_when_it_is_let_go()
    {
        shell.Game.Press(default);
        shell.Game.Run(1);
        Assert.Equal(1.5f, bubble.Owner.LocalScale.X);
        Assert.False(window.Active);

        shell.Game.Release();
        // No time has run since the release, so the window opens at once and does not wait for the
        // bubble to regain its size.
        Assert.True(window.Active);
        shell.Game.Run(0.6);
        Assert.Equal(2, bubble.Owner.LocalScale.X);
        Assert.Null(shell.Curtain);
    }

    [Fact]
    public void A_bubble_can_lead_to_a_scene_and_open_a_window_at_once()
    {
        bubble.m_SceneToLoad = SceneNames.Treasure;
        shell.Game.Tap(bubble.Owner);
        Assert.True(window.Active);
        Assert.NotNull(shell.Curtain);
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void A_sleeping_bubble_only_makes_its_sound(bool isGated)
    {
        bubble.UseAgeGate = isGated;
        bubble.m_Cache = window;
        // Putting the bubble to sleep shows its m_Cache, here the window.
        bubble.Active(false);
        Assert.True(window.Active);
        // The first window is already visible as the cache, so a fresh hidden one is needed to
        // show that the tap opens nothing.
        bubble.m_WinToOpen1 = new("Other", active: false);
        shell.Game.Tap(bubble.Owner);
        Assert.False(bubble.m_WinToOpen1.Active);
        Assert.Contains(shell.Game.Lines, line => line.Text.Contains("Sound/INTRO_Clic_negative"));
    }

    [Fact]
    public void What_was_touched_is_remembered_for_a_second()
    {
        var retention = new TouchableRetention(TouchableManager.Instance!);
        shell.Game.Add(new("Retention") { retention });
        shell.Game.Tap(bubble.Owner);
        shell.Game.Run(0.9);
        Assert.Same(touch, retention.GetTouchableAs<Touchable>());
        // The touch is still remembered here, but asking for another type gives null instead of a
        // failing cast.
        Assert.Null(retention.GetTouchableAs<RodSquareLoading>());
        // This makes 1.1 seconds since the tap, just past the limit.
        shell.Game.Run(0.2);
        Assert.Null(retention.GetTouchable());
    }

    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void The_cluster_pops_up_and_shows_the_parents_bubble_where_there_is_an_area_for_them(bool hasArea)
    {
        AppContextLayerHelper.implementation = new Layer(hasArea);
        var parents = new BubbleChild { m_Tch = new() };
        var menu = new MenuBubble { m_LBubble = [bubble, parents], m_BblPuzzle = bubble, m_BblParents = parents };
        shell.Game.Add(new("Cluster") { menu, new SceneObject("Parents") { parents, parents.m_Tch } });
        shell.Game.Step();
        // One step after it was added, the cluster is still close to zero in size, while the
        // parents' bubble has already been shown or hidden.
        Assert.InRange(menu.Owner.LocalScale.X, 0, 0.1f);
        Assert.Equal(hasArea, parents.Owner.Active);
        shell.Game.Run(0.6);
        Assert.Equal(1, menu.Owner.LocalScale.X);
    }

    [Fact]
    public void Where_the_parents_have_an_area_outside_the_game_a_click_leads_there_and_a_drag_does_not()
    {
        var layer = new Layer(hasArea: true);
        AppContextLayerHelper.implementation = layer;
        bubble.Owner.Add(new BubbleChildLoadParentsArea { touchable = touch });
        // The drag begins in the middle of the bubble and ends three units away, so it must not
        // count as a click.
        shell.Game.Drag(default, new(3, 0, 0));
        Assert.Equal(0, layer.Visits);
        shell.Game.Tap(bubble.Owner);
        Assert.Equal(1, layer.Visits);
    }

    /// <summary>
    /// Answers for the parents' area and counts the visits. A request to rate the app throws, so a
    /// bubble that strays there fails its test.
    /// </summary>
    sealed class Layer(bool hasArea) : IAppContextServiceLayer
    {
        public int Visits;

        public bool CanShowParentArea() => hasArea;
        public bool CanShowRateAppDialog() => false;
        public bool CanShowProfileSessionMenu() => false;
        public void GoToParentArea() => Visits++;
        public IObservable<System.Reactive.Unit> RequestRateApp() => throw new NotSupportedException();
        public Task<string> InitializeNumberSentenceToSpeechPlayer() => Task.FromResult("en");
    }
}
