/*
 * Checks how views appear and vanish: the order of flag, event and animation steps, what becomes
 * of them when an object is switched off halfway, and the parts built on views, such as dialogs,
 * compositors, togglers and spinners. A test usually shows a view with Shown or screen.Show, which
 * also plays the first frame, then changes it with SetVisible and steps the game by frames or
 * seconds. Time passes only through these steps, so a fade can be stopped at a known point.
 */
using static Quillfen.Engine.Layouts;
using static Quillfen.Tallyvale.ViewCompositor;

namespace Quillfen.Tallyvale.Tests;

public sealed class ViewTests : IDisposable
{
    readonly ScreenGame screen = new();
    readonly List<string> news = [];

    HeadlessGame Game => screen.Game;

    public void Dispose() => screen.Dispose();

    /// <summary>
    /// Notes its steps, so that a test can see how far an animation got before it ended or was
    /// abandoned.
    /// </summary>
    sealed class Slow(List<string> news) : ViewHandler
    {
        public override IEnumerator<Wait?> SetVisibleAnimation(bool visible)
        {
            for (var step = 1; step <= 3; step++)
            {
                news.Add($"{visible} {step}");
                // A view takes one step a frame whatever wait is yielded; 100 seconds would stall
                // the tests if it were honoured.
                yield return Wait.Seconds(100);
            }
        }
    }

    T Shown<T>(T view, params Component[] beside) where T : View
    {
        screen.Show(new SceneObject("View") { view }.With(beside));
        return view;
    }

    [Fact]
    public void Flag_and_event_come_first_then_one_step_a_frame_until_the_next_change_abandons_them()
    {
        // The disabled handler must take no part, or the steps would appear twice in news.
        var view = Shown(new View(), new Slow(news), new Slow(news) { Enabled = false });
        view.OnVisibleChange += changed => news.Add($"told {changed.Visible}");

        view.SetVisible(false);
        Game.Step(2);
        view.SetVisible(true);
        Game.Step(9);
        view.SetVisible(true);
        Game.Step();

        // Two frames give two steps of hiding, and the change drops the third. Asking again for
        // the state already set brings no second "told True" but does start the animation anew,
        // hence the closing "True 1".
        Assert.Equal(["told False", "False 1", "False 2", "told True", "True 1", "True 2", "True 3", "True 1"], news);
        Assert.True(view.Owner.Active);
    }

    [Fact]
    public void Without_handlers_the_object_is_switched_at_once_but_never_by_the_start()
    {
        var view = new View { InvisibleOnStart = true };
        // The object is inactive and has not started, so SetVisible(true) is what switches it on.
        // The start then applies InvisibleOnStart to the flag alone: Visible turns false while the
        // object stays active.
        Game.Add(new("View", active: false) { view });
        view.SetVisible(true);
        Game.Step();
        Assert.Equal((false, true), (view.Visible, view.Owner.Active));

        view.SetVisible(false);
        Assert.False(view.Owner.Active);
        view.SetVisible(true);
        Assert.True(view.Owner.Active);
    }

    [Fact]
    public void The_awaited_change_ends_with_the_last_step()
    {
        var view = Shown(new View(), new Slow(news));

        screen.Finish(view.Run(view.SetVisibleAsync(false)).Ended(view.LifeToken));

        Assert.Equal(["False 1", "False 2", "False 3"], news);
    }

    [Fact]
    public void A_view_that_changes_below_a_hidden_object_comes_back_as_it_was_told()
    {
        var view = new View();
        var page = Stack(Stack().Fading(view, visible: true));
        screen.Show(page);

        page.Active = false;
        // The view is told to hide while its page is inactive and no frame can animate it, so its
        // alpha must be right as soon as the page returns.
        view.SetVisible(false);
        page.Active = true;

        Assert.Equal(0, view.Get<ControlGroup>()!.Alpha);
    }

    /// <summary>
    /// With 0 the page goes before the fade has had a frame, with 5 while it is under way. In
    /// neither case may the dialog be left on the stack of modals, where it would be the top one.
    /// </summary>
    [Theory]
    [InlineData(0)]
    [InlineData(5)]
    public void A_dialog_that_goes_together_with_its_screen_does_not_come_back_with_it(int framesOfFading)
    {
        var view = new View();
        var page = Stack(Widgets.Overlay().Fading(view, visible: true));
        screen.Show(page);

        view.SetVisible(false);
        Game.Step(framesOfFading);
        page.Active = false;
        page.Active = true;
        Game.Run(1);

        Assert.Null(Game.World.Modals.Top);
    }

    [Theory]
    [InlineData(ViewComposite.Mode.RespectState, false)]
    [InlineData(ViewComposite.Mode.ForceState, true)]
    public void A_compositor_restores_or_forces_what_it_has_hidden(ViewComposite.Mode mode, bool afterwards)
    {
        // All three views begin hidden, so the state to restore is hidden for both partners.
        var (along, away) = (Shown(new View { InvisibleOnStart = true }), Shown(new View { InvisibleOnStart = true }));
        var view = Shown(new View { InvisibleOnStart = true }, new ViewCompositor { includes = { new(along, mode) }, excludes = { new(away, mode) } });

        view.SetVisible(true);
        Game.Step(3);
        Assert.Equal((true, false), (along.Visible, away.Visible));
        view.SetVisible(false);
        Game.Step(3);
        // On hiding, the included view goes along in both modes. The excluded one was hidden
        // before: RespectState leaves it so, while ForceState shows it.
        Assert.Equal((false, afterwards), (along.Visible, away.Visible));
    }

    [Fact]
    public void A_toggle_and_its_view_follow_each_other()
    {
        // The collider follows the view through its handler, so a view that is toggled off stops
        // taking hits too.
        var (target, toggle) = (Shown(new View(), new BoxCollider(1, 1), new ViewColliderHandler()), new Toggle { IsOn = true });
        Shown(new View(), toggle, new ViewToggler(target, toggle));

        toggle.IsOn = false;
        Game.Step(2);
        Assert.Equal((false, false), (target.Visible, target.Get<BoxCollider>()!.Enabled));
        target.SetVisible(true);
        Assert.True(toggle.IsOn);
    }

    [Fact]
    public void A_fade_turns_back_from_where_it_is_and_a_dialog_that_goes_takes_no_second_answer()
    {
        var (view, answers) = (new View(), 0);
        var button = Widgets.Button("OK", () => answers++);
        screen.Show(Widgets.Overlay(button).Fading(view, duration: 0.4f));
        var group = view.Get<ControlGroup>()!;

        view.SetVisible(true);
        Game.Run(0.2);
        Assert.Equal(0.5, group.Alpha, 0.05);
        // Half faded in, the button already answers. The tap after SetVisible(false) falls on a
        // button just as visible but must not count, so answers stays at 1.
        Game.Tap(button);
        view.SetVisible(false);
        Game.Step();
        Game.Tap(button);
        Assert.InRange(group.Alpha, 0.3, 0.6);
        // The fade turns back from about 0.5 and so needs about 0.2 of its 0.4 seconds. One that
        // restarted from 1 would not be done after 0.22.
        Game.Run(0.22);

        Assert.Equal((1, 0f, false), (answers, group.Alpha, view.Get<Canvas>()!.Enabled));
        Assert.Null(Game.World.Modals.Top);
    }

    [Fact]
    public void The_spinner_stays_until_the_last_has_let_go_even_if_asked_before_its_first_frame()
    {
        var spinner = new SpinnerView();
        // Added without a step, so the first request reaches the spinner before it has started.
        Game.Add(Widgets.Waiting(spinner));
        spinner.SetVisible(true, "login");
        Game.Step();
        spinner.SetVisible(true, "cloud");

        spinner.SetVisible(false, "login");
        // Letting go twice for "login" must not release the hold of "cloud"; holds are told apart
        // by name, not just counted.
        spinner.SetVisible(false, "login");
        Game.Run(1);
        Assert.True(Game.World.Input.IsPointerBlocked);
        spinner.SetVisible(false, "cloud");
        Game.Run(0.5);
        Assert.False(Game.World.Input.IsPointerBlocked);
    }

    /// <summary>
    /// The slots lie at 0, 0.5 and 1, and 1.15 seconds hold one move. With loop the items go one
    /// slot down and the first wraps round to 1; without it they go one slot up and the last wraps
    /// round to 0.
    /// </summary>
    [Theory]
    [InlineData(true, 1, 0, 0.5)]
    [InlineData(false, 0.5, 1, 0)]
    public void Spinning_items_advance_one_slot_in_each_cycle(bool loop, float first, float second, float third)
    {
        Rect[] items = [.. Enumerable.Range(0, 3).Select(slot => new Rect { AnchorMin = new(slot / 2f), AnchorMax = new(slot / 2f) })];
        screen.Show(new SceneObject("Spinner") { new Spinner(items) { loop = loop } });

        Game.Run(1.15);

        Assert.Equal([first, second, third], items.Select(item => item.AnchorMax.X));
    }
}
