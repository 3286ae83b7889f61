using System.Diagnostics.CodeAnalysis;
using System.Reactive.Disposables;
using System.Reactive.Linq;

namespace UserDialogSystem;

/// <summary>Where dialogs are made. Without a container each gets a canvas of its own, which goes with the scene.</summary>
public sealed class UserDialogSettings(SceneObject? userDialogContainer = null)
{
    public SceneObject? UserDialogContainer { get; set; } = userDialogContainer;
}

/// <summary>Copies a dialog from its template for every request, and clears it away once it has faded.</summary>
[SuppressMessage("Design", "CA1001", Justification = "The requests end when it is destroyed.")]
public abstract class UserDialogProvider<T>(string dialogTemplate) : Component, IUserDialogProvider<T>
{
    const float SecondsToGo = 0.5f;

    public UserDialogSettings settings = new();
    public string canvasTemplate = FamilyDialogs.CanvasTemplate;

    readonly CompositeDisposable requests = [];
    UserDialogManager? manager;

    public virtual Type RequestType => typeof(T);

    protected override void OnStarted()
    {
        var found = World.Scenes.Find<UserDialogManager>() ?? throw new InvalidOperationException($"{this} needs a {nameof(UserDialogManager)}.");
        found.AddProvider(this);
        manager = found; // only now: one that was refused must not take the other's place with it when it goes
    }

    protected override void OnDestroyed()
    {
        manager?.RemoveProvider(this);
        requests.Dispose();
    }

    public virtual IObservable<T> Request(Dictionary<string, object?>? parameters) => Observable.Create<T>(observer =>
    {
        var canvas = settings.UserDialogContainer == null ? Copy(canvasTemplate, null) : null;
        var copy = Copy(dialogTemplate, canvas ?? settings.UserDialogContainer);
        if (copy.Get<UserDialog<T>>() is not { } dialog)
        {
            (canvas ?? copy).Destroy();
            throw new InvalidOperationException($"The template \"{dialogTemplate}\" is no {nameof(UserDialog)}<{typeof(T).Name}>.");
        }

        dialog.SetVisible(true);
        // A failure is seen to first: a caller without a handler throws it on, and would leave the dialog over everything.
        var request = dialog.DisplayRequest(parameters).Do(static _ => { }, _ => HideAndDestroy()).Finally(HideAndDestroy).Subscribe(observer);
        requests.Add(request);
        return () => requests.Remove(request);

        void HideAndDestroy()
        {
            if (!IsAlive || !Owner.IsActiveInScene || !dialog.IsAlive)
                return;
            dialog.SetVisible(false);
            (canvas ?? copy).Destroy(SecondsToGo);
        }
    });

    SceneObject Copy(string template, SceneObject? parent) =>
        World.Resources.Template(template)?.Copy(parent) ?? throw new InvalidOperationException($"There is no template \"{template}\".");
}
