/*
 * Carries one request through a dialog, from the subscription to its single answer. DisplayRequest
 * does nothing until someone subscribes; then it stores the observer, fills the common labels and
 * lets the subclass set up its own controls. The subclass hears its buttons through Listen and
 * replies through Answer, whose completion ends the subscription and so runs the clean-up.
 */
using System.Reactive.Disposables;
using System.Reactive.Linq;

namespace UserDialogSystem;

/// <summary>A view that lies over everything else until it has its answer.</summary>
public class UserDialog : View, IUserDialog, IDisposable
{
    /// <summary>The parameters that every dialog understands.</summary>
    public const string TitleKey = "title", MessageKey = "message", CancelKey = "cancel", CloseButtonKey = "closeButton";

    protected bool isWaitingForUser, cancellable;
    protected Label? title, message;

    public virtual bool IsWaitingForUser => isWaitingForUser;
    public virtual bool Cancellable => cancellable;

    public virtual void Dispose() => SetVisible(false);
}

public abstract class UserDialog<T> : UserDialog, IUserDialog<T>
{
    protected IObserver<T>? observer;

    readonly List<IDisposable> listeners = [];

    public virtual IObservable<T> DisplayRequest(Dictionary<string, object?>? parameters) => Observable.Create<T>(asking =>
    {
        // A caller may pass null, which is read as no parameters; only cancel words that are not
        // null make the dialog cancellable.
        parameters ??= [];
        (observer, isWaitingForUser, cancellable) = (asking, true, parameters.GetValueOrDefault(CancelKey) != null);
        var heading = (string?)parameters.GetValueOrDefault(TitleKey);
        title?.Owner.Active = heading != null;
        title?.Text = heading ?? "";
        // Without the key the label keeps the text it has; a null value empties it.
        if (parameters.TryGetValue(MessageKey, out var text))
            message?.Text = (string?)text ?? "";
        foreach (var label in Owner.GetAllBelow<Label>(includeInactive: true))
            label.Font = FamilyLook.Font;
        OnRequestSubscribed(asking, parameters);
        // Also runs when the caller takes the question back unanswered, so the subclass can let go
        // of its controls in both cases.
        return Disposable.Create(() =>
        {
            (observer, isWaitingForUser) = (null, false);
            OnRequestDisposed();
        }).EndWith(this);
    });

    protected abstract void OnRequestSubscribed(IObserver<T> observer, Dictionary<string, object?> parameters);
    protected abstract void OnRequestDisposed();
    protected abstract void OnRequestEscaped();

    protected override void OnFrame()
    {
        if (IsWaitingForUser && World.Input.WasPressed(Key.Escape))
            OnRequestEscaped();
    }

    /// <summary>Until <see cref="RemoveListeners"/>.</summary>
    protected void Listen<TNews>(IObservable<TNews> source, Action hear) => listeners.Add(source.Subscribe(this, _ => hear()));

    protected void RemoveListeners()
    {
        listeners.ForEach(static listener => listener.Dispose());
        listeners.Clear();
    }

    /// <summary>Only the first answer counts.</summary>
    protected void Answer(T answer)
    {
        // The field is emptied before anyone is told, so a press or Escape that comes while OnNext
        // runs finds null and sends nothing.
        var asking = observer;
        observer = null;
        RemoveListeners();
        asking?.OnNext(answer);
        asking?.OnCompleted();
    }
}
