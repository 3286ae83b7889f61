/*
 * Ends a turn whose way to the cloud throws and checks the one log line that follows: its level,
 * and whether it carries a stack trace.
 */
using Zumlo.Profiles;
using Zumlo.Synchronization;

namespace Quillfen.Tallyvale.Tests;

public sealed class GameTurnTests
{
    /// <summary>
    /// The wrapped rows show that the inner exception counts: an InvalidOperationException around
    /// an IOException is only Info. Null means that no line is written, as for a cancellation.
    /// </summary>
    public static TheoryData<Exception, LogLevel?> Failures => new()
    {
        { new ArgumentException("The wrong child."), LogLevel.Fault },
        { new InvalidDataException("wrapped", new KeyNotFoundException()), LogLevel.Fault },
        { new HttpRequestException("The network is away."), LogLevel.Info },
        { new InvalidOperationException("wrapped", new IOException("The disk does not answer.")), LogLevel.Info },
        { new OperationCanceledException(), null },
    };

    [Theory, MemberData(nameof(Failures))]
    public void A_mistake_of_ours_on_the_way_to_the_cloud_is_a_fault_with_its_stack_and_a_bad_network_one_line(Exception failure, LogLevel? expected)
    {
        using var game = new HeadlessGame();
        game.ExpectFault("not in step");

        new FailingTurn(failure).End(new Profile("mia", "Mia"));
        game.Step();

        // SingleOrDefault gives null for no line and throws for two, so a failure logged twice
        // fails the test.
        var line = game.Lines.SingleOrDefault(static line => line.Text.Contains("not in step"));
        Assert.Equal((expected, expected == LogLevel.Fault), (line?.Level, line?.Exception?.StackTrace != null));
    }

    /// <summary>
    /// Only CloudOf throws the given failure; the other members throw NotSupportedException, so a
    /// turn that strayed into them would not pass unnoticed.
    /// </summary>
    sealed class FailingTurn(Exception failure) : GameTurn
    {
        protected override IProfileSessionManager Sessions => throw new NotSupportedException("Nobody plays.");
        protected override ISynchronizer<IProfile>? CloudOf(IProfile profile) => throw failure;
        protected override Task<bool> Synchronize(IProfile profile) => throw new NotSupportedException("It has no cloud.");
    }
}
