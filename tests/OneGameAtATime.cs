using Xunit.v3;

// Scene singletons such as Inst are static, so one process holds one game at a time.
[assembly: Parallelization(Mode = Xunit.Sdk.ParallelMode.None)]
[assembly: AssemblyFixture(typeof(Quillfen.Tallyvale.Tests.OneGameAtATime))]

namespace Quillfen.Tallyvale.Tests;

/// <summary>Ends the game that a test has left running, as one does whose constructor fails: no later test could start its own.</summary>
public sealed class OneGameAtATime : INotifyTestLifecycle
{
    bool belongsToFixture;

    public void OnTestStarting(IXunitTest test) => belongsToFixture = World.IsRunning;

    public void OnTestFinished(IXunitTest test)
    {
        if (World.IsRunning && !belongsToFixture)
            World.Current.Dispose();
    }
}
