namespace UserDialogSystem;

/// <summary>Asks the user a question. The type of the answer chooses the dialog.</summary>
public interface IUserDialogManager
{
    /// <summary>Every subscription shows a dialog of its own, and disposing of it takes the question back.</summary>
    IObservable<T> Request<T>(Dictionary<string, object?>? parameters = null);

    void DestroyAllRequests();
    int RequestCount { get; }
    void AddProvider(IUserDialogProvider provider);
    void RemoveProvider(IUserDialogProvider provider);
    bool HasProvider(IUserDialogProvider provider);
}

/// <summary>Makes the dialogs for one type of answer.</summary>
public interface IUserDialogProvider
{
    Type RequestType { get; }
}

public interface IUserDialogProvider<out T> : IUserDialogProvider
{
    IObservable<T> Request(Dictionary<string, object?>? parameters);
}

/// <summary>A window that waits for one answer.</summary>
public interface IUserDialog
{
    bool IsWaitingForUser { get; }
    bool Cancellable { get; }
}

public interface IUserDialog<out T> : IUserDialog
{
    IObservable<T> DisplayRequest(Dictionary<string, object?>? parameters);
}
