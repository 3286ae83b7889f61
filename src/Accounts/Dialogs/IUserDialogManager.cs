using System.Reactive.Linq;

namespace Quillfen.AccountServices;

/// <summary>Asks the user a question. Each subscription shows a dialog, and disposing of it takes the dialog away unanswered.</summary>
public interface IUserDialogManager : IInitializable, IDisposable
{
    IObservable<T> Request<T>(string title, string message, string ok, string? cancel, params object[] args);
    void DestroyAllRequests();
    int RequestCount { get; }

    void AddProvider(IUserDialogProvider provider);
    void RemoveProvider(IUserDialogProvider provider);

    /// <summary>Whether any provider serves the same type of answer.</summary>
    bool HasProvider(IUserDialogProvider provider);
}

/// <summary>Makes the dialogs for one type of answer.</summary>
public interface IUserDialogProvider
{
    Type RequestType { get; }
}

public interface IUserDialogProvider<out T> : IUserDialogProvider
{
    IObservable<T> Request(string title, string message, string ok, string? cancel, params object[] args);
}

public interface IUserDialog : IView, IDisposable
{
    bool IsWaitingForUser { get; }
    bool Cancellable { get; }
}

public interface IUserDialog<out T> : IUserDialog
{
    IObservable<T> DisplayRequest(string title, string message, string ok, string? cancel, params object[] args);
}

public static class UserChoiceDialogExtension
{
    /// <summary>True is the answer of the ok button. Without a cancel text there is no other.</summary>
    public static IObservable<bool> RequestChoice(this IUserDialogManager manager, string title, string message, string ok, string? cancel) =>
        manager.Request<bool>(title, message, ok, cancel);

    /// <param name="progress">Whether the dialog shows that something is at work.</param>
    public static IObservable<bool> RequestChoice(this IUserDialogManager manager, string title, string message, string ok, string? cancel, bool progress) =>
        manager.Request<bool>(title, message, ok, cancel, progress);

    /// <summary>Shows the dialog and waits. The token takes it away, which is told and not thrown.</summary>
    public static async Task<(bool cancelled, bool answer)> Answer(this IObservable<bool> request, CancellationToken token)
    {
        if (token.IsCancellationRequested)
            return (true, false);
        var end = new TaskCompletionSource<(bool, bool)>();
        using var dialog = request.LastAsync().Subscribe(answer => end.TrySetResult((false, answer)), e => end.TrySetException(e));
        using var withdrawal = token.Register(() => end.TrySetResult((true, false)));
        return await end.Task;
    }
}
