/*
 * Shows the state of a synchronizer as an icon that can be pressed. The controller copies the
 * state into the view, waits until the two differ, and copies again until it is disposed. The view
 * swaps its picture when the state changes and reports a press through onTouch, leaving it to the
 * listener what follows.
 */
using Zumlo.Synchronization;

namespace Quillfen.AccountServices;

public interface ISynchronizationStatusView
{
    SynchronizationState State { get; set; }
}

/// <summary>A little cloud that shows whether a profile is in step with its copies.</summary>
public sealed class SynchronizationStatusView(Sprite image, Button button) : View, ISynchronizationStatusView
{
    public sealed record SynchronizationStateIcon(SynchronizationState state, string icon);

    /// <summary>
    /// Each state that can be shown needs an entry here, because Refresh looks it up with First,
    /// which throws when none matches.
    /// </summary>
    static readonly SynchronizationStateIcon[] stateIcons =
    [
        new(SynchronizationState.Faulted, "sync-faulted"),
        new(SynchronizationState.None, "sync-none"),
        new(SynchronizationState.NonSynchronized, "sync-waiting"),
        new(SynchronizationState.Synchronized, "sync-synchronized"),
    ];

    public event Action? onTouch;

    public SynchronizationState State
    {
        get;
        set
        {
            // Repeated values cost no new picture. The starting value never passes through here,
            // so OnStarted calls Refresh to replace the picture that Build put in.
            if (value == field)
                return;
            field = value;
            Refresh();
        }
    } = SynchronizationState.Synchronized;

    public static SceneObject Build()
    {
        var (image, button) = (new Image(Art + "sync-none"), new Button { TakesFocus = false });
        return Picture(image).Named("Status").Sized(1.05f, 0.8f).With(new Hitbox(), button, new SynchronizationStatusView(image, button));
    }

    protected override void OnStarted()
    {
        base.OnStarted();
        button.Clicked.Subscribe(this, _ => onTouch?.Invoke());
        Refresh();
    }

    public void Refresh() => Refresh(State);
    /// <summary>
    /// Shows the icon of the given state without storing it, so State keeps its value and a later
    /// Refresh() brings its icon back.
    /// </summary>
    public void Refresh(SynchronizationState state) => image.Picture = Art + stateIcons.First(entry => entry.state == state).icon;
}

/// <summary>Keeps such a cloud on the state of a synchronizer. It never starts a synchronisation.</summary>
public sealed class SynchronizationStatusViewController(ISynchronizer synchronizer, ISynchronizationStatusView statusView) : IInitializable, IDisposable
{
    readonly CancellationTokenSource cancellationTokenSource = new();

    public void Initialize() => Follow(synchronizer, statusView, cancellationTokenSource.Token).Forget("the state of a synchronizer");
    /// <summary>
    /// Cancelling ends the loop in Follow, which would otherwise go on holding the view.
    /// </summary>
    public void Dispose() => cancellationTokenSource.Cancel();

    // Not by the synchronizer's stream, which would keep a cancelled reader, and its scene, until the next change.
    internal static async Task Follow(ISynchronizer synchronizer, ISynchronizationStatusView statusView, CancellationToken token)
    {
        while (!token.IsCancellationRequested)
        {
            statusView.State = synchronizer.State;
            // Compares with the view instead of a remembered value, so a state set on the view by
            // other code is overwritten too. The view must return the state it was given, or the
            // wait would end at once each time.
            await After.Until(() => synchronizer.State != statusView.State, token);
        }
    }
}
