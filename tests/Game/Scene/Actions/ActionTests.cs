using Quillfen.Tallyvale.Actions;
using Quillfen.Tallyvale.Maths;

namespace Quillfen.Tallyvale.Tests;

public sealed class ActionTests : IDisposable
{
    readonly HeadlessGame game = new();
    readonly ActionManager manager = new();
    readonly List<string> calls = [];

    public ActionTests() => game.Step();

    public void Dispose() => game.Dispose();

    /// <summary>Notes what is done to it, and goes on for a number of steps.</summary>
    sealed class Noting(string name, List<string> calls, int steps = 1) : ActionBase
    {
        int left = steps;

        public override void StartAction()
        {
            base.StartAction();
            calls.Add($"{name} starts");
        }

        public override bool Update_LL()
        {
            calls.Add($"{name} steps");
            return --left > 0;
        }

        public override void EndAction() => calls.Add($"{name} ends");

        public override void Abort()
        {
            calls.Add($"{name} aborts");
            base.Abort();
        }
    }

    Noting Note(string name, int steps = 1) => new(name, calls, steps);

    ActionDelegate Handlers(string name) => new()
    {
        StartActionEvent = () => calls.Add($"{name} start"),
        DoActionEvent = () =>
        {
            calls.Add($"{name} do");
            return true;
        },
        EndActionEvent = () => calls.Add($"{name} end"),
    };

    static ActionSerie Serie(params ActionBase[] children)
    {
        var serie = new ActionSerie();
        foreach (var child in children)
            serie.AddAction(child);
        return serie;
    }

    static ActionParallel Parallel(params ActionBase?[] children)
    {
        var parallel = new ActionParallel();
        foreach (var child in children)
            parallel.AddAction(child);
        return parallel;
    }

    void Frame()
    {
        game.Step();
        manager.Update();
    }

    [Fact]
    public void A_serie_runs_all_that_ends_at_once_in_one_frame()
    {
        var serie = Serie(Note("a"), Note("b"), Note("c", steps: 2), Note("d"));
        manager.Add(serie);
        Assert.Equal(["a starts"], calls);
        Frame();
        Assert.Equal(["a starts", "a steps", "a ends", "b starts", "b steps", "b ends", "c starts", "c steps"], calls);
        Frame();
        Assert.Equal(["c steps", "c ends", "d starts", "d steps", "d ends"], calls[8..]);
        Assert.Equal((0, 0, -1), (manager.GetNbAction(), serie.GetNbAction(), serie.GetCurrentAction()));
    }

    [Fact]
    public void An_action_has_one_step_a_frame_however_often_it_is_reached()
    {
        manager.Add(Note("a", steps: 3));
        Frame();
        manager.Update();
        Assert.Equal(["a starts", "a steps"], calls);
        manager.actions[0].ToTheEnd(); // an end that was asked for comes at once, without a last step
        manager.Update();
        Assert.Equal(["a starts", "a steps", "a ends"], calls);
        Assert.Equal(0, manager.GetNbAction());
    }

    [Fact]
    public void A_parallel_does_not_end_its_children_so_they_end_themselves()
    {
        var way = new ActionInterpolate(InterpolateFct.Equations.Linear, 0, 10, 0.05f);
        var handlers = Handlers("h");
        handlers.DoActionEvent = null;
        manager.Add(Parallel(Note("a"), null, handlers, way));
        for (var i = 0; i < 5; i++)
            Frame();
        Assert.Equal(["a starts", "h start", "a steps", "h end"], calls);
        Assert.Equal(10, way.GetValue());
        Assert.Equal(0, manager.GetNbAction());
    }

    [Fact]
    public void An_aborted_serie_keeps_the_promises_of_the_steps_that_never_began()
    {
        var serie = Serie(Note("a", steps: 9), Handlers("paid"), Parallel(Handlers("opened")));
        manager.Add(serie);
        Frame();
        calls.Clear();
        serie.Abort();
        string[] promised = ["a aborts", "paid start", "paid do", "paid end", "opened start", "opened do", "opened end"];
        Assert.Equal(promised, calls);
        Assert.Equal(1, manager.GetNbAction()); // it leaves at the end of the next pass
        Frame();
        serie.Abort();
        Assert.Equal([.. promised, "a aborts"], calls); // each handler came once
        Assert.Equal(0, manager.GetNbAction());
    }

    [Fact]
    public void An_aborted_parallel_spares_what_has_finished_unless_it_is_forced()
    {
        var parallel = Parallel(Note("done"), Note("running", steps: 9), Parallel(Note("inner"), Note("more", steps: 9)));
        manager.Add(parallel);
        Frame();
        calls.Clear();
        parallel.Abort();
        Assert.Equal(["running aborts", "more aborts"], calls);
        calls.Clear();
        parallel.ForceAbort();
        Assert.Equal(["done aborts", "running aborts", "inner aborts", "more aborts"], calls);
    }

    [Fact]
    public void A_root_action_that_was_aborted_outside_a_pass_has_one_more_step()
    {
        manager.Add(Note("a", steps: 9));
        manager.actions[0].Abort();
        Frame();
        Frame();
        Assert.Equal(["a starts", "a aborts", "a steps"], calls);
    }

    [Fact]
    public void A_manager_can_end_abort_or_forget_what_runs()
    {
        manager.Add(Note("a", steps: 9));
        manager.Clear();
        manager.Add(Note("b", steps: 9));
        manager.ToTheEnd();
        manager.Add(Note("c", steps: 9));
        manager.RemoveAll();
        Assert.Equal(["a starts", "a ends", "b starts", "b aborts", "c starts"], calls);
        Assert.Equal(0, manager.GetNbAction());
    }

    [Fact]
    public void What_an_earlier_action_adds_has_its_first_step_in_the_same_pass()
    {
        manager.Add(new ActionDelegate { DoActionEvent = () => { manager.Add(Note("new", steps: 9)); return false; } });
        Frame();
        Assert.Equal(["new starts", "new steps"], calls);
    }

    [Fact]
    public void A_delegate_lasts_two_steps_or_one_longer_than_its_handler()
    {
        var left = 3;
        manager.Add(new ActionDelegate { EndActionEvent = () => calls.Add("short ends") });
        manager.Add(new ActionDelegate { DoActionEvent = () => --left > 0, EndActionEvent = () => calls.Add("long ends") });
        Frame();
        Assert.Empty(calls);
        Frame();
        Assert.Equal(["short ends"], calls);
        Frame();
        Assert.Equal(["short ends"], calls);
        Frame();
        Assert.Equal(["short ends", "long ends"], calls);
    }

    [Fact]
    public void An_inserted_action_is_built_when_its_turn_comes_or_when_it_is_aborted()
    {
        var isBuilt = false;
        ActionInsertAction Insert() => new(() =>
        {
            isBuilt = true;
            return Note("inner", steps: 2);
        });
        manager.Add(Serie(Note("first", steps: 2), Insert()));
        Frame();
        Assert.False(isBuilt);
        for (var i = 0; i < 3; i++)
            Frame();
        Assert.Equal(["inner starts", "inner steps", "inner steps", "inner ends"], calls[4..]);

        calls.Clear();
        Insert().Abort();
        Assert.Equal(["inner aborts", "inner steps", "inner ends"], calls);
    }

    [Fact]
    public void A_wait_runs_on_the_fixed_clock_and_can_be_cut_short()
    {
        var (wait, cut) = (new ActionWait(0.5f), new ActionWait(50));
        manager.Add(wait);
        manager.Add(cut);
        for (var i = 0; i < 28; i++)
            Frame();
        cut.ToTheEnd();
        Frame();
        Assert.Equal([wait], manager.actions);
        for (var i = 0; i < 5; i++)
            Frame();
        Assert.Empty(manager.actions);
    }

    [Fact]
    public void Actions_are_found_by_their_class_at_any_depth()
    {
        var counter = new ActionCounter.Counter { m_Value = 5 };
        var (deep, top) = (new ActionCounter(true, counter), new ActionCounter(2, counter));
        manager.Add(top);
        manager.Add(Serie(new ActionWait(), Parallel(deep)));
        Assert.Equal([top], manager.GetActionsOfType(typeof(ActionCounter)));
        Assert.Equal([top, deep], manager.GetActionsOfTypeRecursive(typeof(ActionCounter)));
        Assert.Equal(2, manager.GetLActFromType<ActionBase>().Count);
        Frame();
        Frame();
        Assert.Equal(3, counter.m_Value); // set to 2, then one more
    }
}
