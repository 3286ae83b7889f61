using System.Reactive.Disposables;
using UserDialogSystem;

namespace Zumlo.Family;

/// <summary>Keeps the user before an alert until there is a network.</summary>
public sealed class InternetGate(ZumloFamilyManager manager) : IDisposable
{
    SerialDisposable? chainRequest;

    public void EnsureInternetReachable(Action action)
    {
        if (manager.IsInternetReachable)
            action();
        else
            ShowNoConnectionPopup(action);
    }

    /// <summary>Disposing of the result takes back this alert and its repeats. The next caller gets a chain of its own.</summary>
    public IDisposable ShowNoConnectionPopup(Action? onReconnected)
    {
        var chain = chainRequest = new();
        Ask();
        return chain;

        void Ask()
        {
            Log.Info(nameof(ShowNoConnectionPopup));
            chain.Disposable = manager.UserDialogManager.RequestAlert(manager.LocalizeText("not_connected_to_internet"), manager.LocalizeText("retry")).Subscribe(manager, _ =>
            {
                Log.Info("RetryConnecting");
                if (manager.IsInternetReachable)
                    onReconnected?.Invoke();
                else
                    Ask();
            });
        }
    }

    public void Dispose() => chainRequest?.Dispose();
}
