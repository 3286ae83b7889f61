/*
 * Runs one question in a window. Subscribing to DisplayRequest sets the texts and state and gives
 * the observer to the subclass through OnRequestSubscribed; the end of the subscription calls
 * OnRequestDisposed. In between, OnFrame turns Escape and Enter into calls of the subclass, which
 * decides what they answer.
 */
using System.Reactive.Disposables;
using System.Reactive.Linq;

namespace Quillfen.AccountServices;

/// <summary>A window with one question.</summary>
public abstract class UserDialog : View, IUserDialog
{
    protected readonly Label title = new(), message = new();
    protected readonly SerialDisposable request = new();

    public bool IsWaitingForUser { get; protected set; }
    public bool Cancellable { get; protected set; }

    protected override void OnDestroyed() => request.Dispose();

    public virtual void Dispose()
    {
        request.Dispose();
        SetVisible(false);
        GC.SuppressFinalize(this);
    }
}

public abstract class UserDialog<T> : UserDialog, IUserDialog<T>
{
    long askedInFrame;

    public virtual IObservable<T> DisplayRequest(string title, string message, string ok, string? cancel, params object[] args) => Observable.Create<T>(observer =>
    {
        // Ends a request that is still open before the new state is set; its disposal would
        // otherwise reset IsWaitingForUser for the new question.
        request.Disposable = null;
        (IsWaitingForUser, Cancellable, askedInFrame) = (true, !string.IsNullOrEmpty(cancel), Clock.Frame);
        (this.title.Text, this.message.Text) = (title, message);
        foreach (var label in Owner.GetAllBelow<Label>(includeInactive: true))
            label.Font = LegacyLocalizationManager.Font;
        OnRequestSubscribed(observer, title, message, ok, cancel, args);
        // Kept in the serial disposable, so that destroying or disposing of the window also ends
        // the question, without an answer.
        return request.Disposable = Disposable.Create(() =>
        {
            IsWaitingForUser = false;
            OnRequestDisposed();
        });
    });

    protected abstract void OnRequestSubscribed(IObserver<T> observer, string title, string message, string ok, string? cancel, object[] args);
    protected abstract void OnRequestDisposed();
    protected abstract void OnRequestEscaped();
    protected virtual void OnRequestEntered() { }

    // The key that has led to this question is not its answer.
    protected override void OnFrame()
    {
        // A question asked in frame 120 listens to keys from frame 121 on.
        if (!IsWaitingForUser || Clock.Frame <= askedInFrame)
            return;
        if (World.Input.WasPressed(Key.Escape))
            OnRequestEscaped();
        else if (World.Input.WasPressed(Key.Enter))
            OnRequestEntered();
    }
}
