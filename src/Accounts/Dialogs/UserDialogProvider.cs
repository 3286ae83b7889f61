/*
 * Shows a new copy of the template for each subscription to a question. The provider registers
 * with the manager when it is created and leaves it when destroyed, which also ends its open
 * requests. However a request ends, ClearAway hides the copy and destroys it after the fading
 * time.
 */
using System.Diagnostics.CodeAnalysis;
using System.Reactive.Disposables;
using System.Reactive.Linq;

namespace Quillfen.AccountServices;

/// <summary>Copies its template for each question, and clears the copy away once it has faded.</summary>
[SuppressMessage("Design", "CA1001", Justification = "The requests end when the component is destroyed.")]
public abstract class UserDialogProvider<T>(IUserDialogManager manager, Template userDialogPrefab) : Component, IUserDialogProvider<T>
{
    const float FadingSeconds = 0.5f;

    readonly CompositeDisposable requests = [];
    bool isRegistered;

    public virtual Type RequestType => typeof(T);

    // Before the start, so that whatever starts in the same scene may ask at once.
    protected override void OnCreated()
    {
        manager.AddProvider(this);
        // Stays false if AddProvider throws because the type is taken. OnDestroyed would otherwise
        // remove the other provider, as RemoveProvider goes by type alone.
        isRegistered = true;
    }

    protected override void OnDestroyed()
    {
        if (isRegistered)
            manager.RemoveProvider(this);
        requests.Dispose();
    }

    public virtual IObservable<T> Request(string title, string message, string ok, string? cancel, params object[] args) => Observable.Defer(() =>
    {
        var copy = userDialogPrefab.Copy(Owner);
        if (copy.Get<UserDialog<T>>() is not { } dialog)
        {
            // The unfit copy is removed first; Defer then turns the exception into an error for
            // the subscriber.
            copy.DestroyNow();
            throw new InvalidOperationException($"The prefab {userDialogPrefab.Name} is not of the adequate type {typeof(UserDialog<T>).Name}");
        }
        dialog.SetVisible(true);
        return dialog.DisplayRequest(title, message, ok, cancel, args).Finally(() => ClearAway(dialog)).HeldIn(requests);
    });

    void ClearAway(UserDialog dialog)
    {
        if (!IsAlive || !dialog.IsAlive || !Owner.IsActiveInScene)
            return;
        dialog.SetVisible(false);
        dialog.Owner.Destroy(FadingSeconds);
    }
}

public sealed class UserChoiceDialogProvider(IUserDialogManager manager, Template userDialogPrefab) : UserDialogProvider<bool>(manager, userDialogPrefab);
