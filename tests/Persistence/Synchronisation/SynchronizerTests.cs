/*
 * Checks how synchronizers cancel, fail, end and combine, with a Slow one that waits a tenth of a
 * second and then does what its Outcome says. Manager joins two of them into a composite with a
 * single Trigger, through which the tests see what removal and combined state do. Time passes by
 * Run, Step and Await on the headless game, so a test decides whether a request is still waiting
 * when the next thing happens.
 */
using Zumlo.Profiles.Synchronization;
using Zumlo.Synchronization;
using static Zumlo.Synchronization.SynchronizationState;

namespace Quillfen.Tallyvale.Tests;

public sealed class SynchronizerTests : IDisposable
{
    readonly HeadlessGame game = new();

    public void Dispose() => game.Dispose();

    SynchronizationState Run(ISynchronizer synchronizer) => game.Await(synchronizer.Synchronize(CancellationToken.None));

    [Fact]
    public void A_newer_request_cancels_the_older_one_and_runs_to_its_own_end()
    {
        using var synchronizer = new Slow("a");
        var older = synchronizer.Synchronize(CancellationToken.None);
        // Half of the 0.1 seconds that Slow waits, so the older request is still under way when
        // the newer one comes.
        game.Run(0.05);
        var newer = synchronizer.Synchronize(CancellationToken.None);
        game.Step();

        Assert.True(older.IsCanceled);
        Assert.True(synchronizer.IsSynchronizing);
        // The cancelled request left no state behind, and the newer one has not ended yet.
        Assert.Equal(None, synchronizer.State);
        Assert.Equal(Synchronized, game.Await(newer));
        Assert.False(synchronizer.IsSynchronizing);
        // The number in brackets tells the two requests apart. The colour is the one given to
        // Slow: hue 0.5 at full saturation and value is cyan, 00FFFF, followed by full alpha.
        Assert.Contains(game.Lines, line => line.Text == "<color=#00FFFFFF>[0] Slow.Synchronize: Cancelled</color>");
        Assert.Contains(game.Lines, line => line.Text == "<color=#00FFFFFF>[1] Slow.Synchronize: Completed with state: Synchronized</color>");
    }

    [Fact]
    public void A_fault_counts_the_recoveries_and_stays_until_all_is_well()
    {
        using var synchronizer = new Slow("a") { Outcome = static () => throw new SynchronizationException(None) };
        for (var attempts = 0; attempts < 3; attempts++)
        {
            Assert.Equal(Faulted, Run(synchronizer));
            // The first fault counts 0 recoveries and each further failed run adds one: 0, 1, 2.
            Assert.Equal(attempts, synchronizer.Fault!.RecoverAttempts);
        }

        synchronizer.Outcome = static () => throw new FormatException();
        // A SynchronizationException became the state Faulted above, but an exception of another
        // kind reaches the caller.
        Assert.Throws<FormatException>(() => Run(synchronizer));
        Assert.Equal(Faulted, synchronizer.State);

        // A run that ends without an exception is not enough to clear the fault; the state must be
        // Synchronized.
        synchronizer.Outcome = static () => NonSynchronized;
        Run(synchronizer);
        Assert.NotNull(synchronizer.Fault);

        synchronizer.Outcome = static () => Synchronized;
        Run(synchronizer);
        Assert.Null(synchronizer.Fault);
    }

    [Fact]
    public void A_removed_synchronizer_ends_its_request_and_its_triggers_and_takes_no_more()
    {
        var manager = new Manager();
        var composite = (CompositeSynchronizer<string>)manager.GetOrCreate("a");
        Assert.Same(composite, manager.GetOrCreate("a"));
        Assert.Same(composite, manager.Trigger.Synchronizer);
        // Left running on purpose, so that the removal below has a request to end.
        var running = composite.Synchronize(CancellationToken.None);

        Assert.True(manager.Remove("a"));

        Assert.False(manager.Remove("a"));
        // Still one disposal after the second Remove, which found nothing.
        Assert.Equal(1, manager.Trigger.Disposals);
        Assert.ThrowsAny<OperationCanceledException>(() => game.Await(running));
        Assert.Equal("Synchronizing after dispose", Assert.Throws<InvalidOperationException>(() => Run(composite)).Message);
    }

    [Fact]
    public void What_is_removed_while_the_program_ends_sends_nothing_any_more()
    {
        var synchronizer = new Slow("a");
        var atEnd = synchronizer.SynchronizeAtEnd(static () => false);
        synchronizer.Synchronize(CancellationToken.None).ForgetSynchronization();
        // The request above is still in its delay when the program ends. The registration is
        // disposed first, then the synchronizer it belongs to.
        game.World.Application.Ending.Subscribe(_ =>
        {
            atEnd.Dispose();
            synchronizer.Dispose();
        });

        game.Close(); // a fault would come out of it
    }

    [Fact]
    public void Together_they_stand_where_the_worst_does_and_each_starts_from_its_own_state()
    {
        var manager = new Manager();
        using var leave = new CancellationTokenSource();
        var seen = new List<SynchronizationState>();
        // Starts watching before the manager has any synchronizer; the two steps below must then
        // yield no state at all.
        var watching = Watch();
        game.Step(2);
        Assert.Empty(seen);

        var composite = (CompositeSynchronizer<string>)manager.Create("a");
        var (good, bad) = ((Slow)composite.Synchronizers[0], (Slow)composite.Synchronizers[1]);
        bad.Outcome = static () => throw new SynchronizationException(None);
        Assert.Equal(Faulted, Run(composite));
        Assert.Same(bad.Fault, composite.Fault);

        bad.Outcome = static () => Synchronized;
        // None is passed to the composite, yet each part starts from the state its own last run
        // left: Synchronized for the good one, Faulted for the bad.
        game.Await(composite.Synchronize(None, CancellationToken.None));
        Assert.Equal((Synchronized, Faulted), (good.StartedFrom, bad.StartedFrom));

        // Lets the watcher see the last state before its stream is cancelled.
        game.Step();
        leave.Cancel();
        game.Step(2);
        // Cancelling ends the stream as if it had run out, so the loop finishes without an
        // exception.
        Assert.True(watching.IsCompletedSuccessfully);
        Assert.Equal([None, Faulted, Synchronized], seen);

        async Task Watch()
        {
            await foreach (var state in manager.GetStateStream().WithCancellation(leave.Token))
                seen.Add(state);
        }
    }

    sealed class Slow(string entity) : SynchronizerBase<string>(entity, null, new(enabled: true, Colour.FromHsv(0.5f, 1, 1)))
    {
        /// <summary>
        /// Read only after the delay, so a test can replace it between runs, and an exception
        /// thrown in it comes out of SynchronizeState.
        /// </summary>
        public Func<SynchronizationState> Outcome = static () => Synchronized;
        public SynchronizationState StartedFrom;

        protected override async Task<SynchronizationState> SynchronizeState(SynchronizationState state, CancellationToken cancellationToken)
        {
            StartedFrom = state;
            // The token ends the wait early, which is how a cancelled request stops before it
            // reaches Outcome.
            await After.Seconds(0.1f, cancellationToken);
            return Outcome();
        }
    }

    sealed class Trigger : SynchronizationTrigger<string, CompositeSynchronizer<string>>
    {
        public int Disposals;

        public override void Initialize() { }
        public override void Dispose() => Disposals++;
    }

    /// <summary>
    /// Has one Trigger for whatever it creates, so a test should create a single entity per
    /// manager.
    /// </summary>
    sealed class Manager : SynchronizerManager<string>
    {
        public Trigger Trigger { get; } = new();

        public override ISynchronizer<string> Create(string argument)
        {
            var composite = new CompositeSynchronizer<string>(argument, [new Slow(argument), new Slow(argument)], [Trigger]);
            composite.Initialize();
            // The base class finds the composite again through map, so without this entry
            // GetOrCreate would not return the same one twice.
            return map[argument] = composite;
        }
    }
}
