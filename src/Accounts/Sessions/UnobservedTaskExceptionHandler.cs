namespace Quillfen.AccountServices;

/// <summary>
/// Logs the failures of work that nobody waited for. A missing network is no fault.
/// Nothing in the game uses this class. <see cref="World"/> logs such failures.
/// </summary>
public sealed class UnobservedTaskExceptionHandler : IInitializable, IDisposable
{
    SynchronizationContext? mainLoop;

    public void Initialize()
    {
        mainLoop = SynchronizationContext.Current;
        TaskScheduler.UnobservedTaskException += OnUnobserved;
    }

    public void Dispose() => TaskScheduler.UnobservedTaskException -= OnUnobserved;

    public static void Report(Exception failure)
    {
        if (failure.IsNetwork())
            Log.Info($"Ignoring exception: {failure.Message}. Type: {failure.GetType()}");
        else
            Log.Fault(new InvalidOperationException($"Unobserved exception: {failure.Message}, type: {failure.GetType()}, stack: {failure.StackTrace}", failure), "unawaited work");
    }

    // The collector's thread tells of them.
    void OnUnobserved(object? sender, UnobservedTaskExceptionEventArgs e) => mainLoop?.Post(_ => Report(e.Exception.InnerException ?? e.Exception), null);
}
