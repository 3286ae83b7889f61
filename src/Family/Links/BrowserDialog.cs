/*
 * Shows a spinner and a close button while a page is open, and reports when the user closes it. A
 * request carries the address under UrlKey; its arrival wires the button and hands the address to
 * an IOSBrowserDialog, whose methods have empty bodies. Close dismisses the page and answers the
 * request, and the listeners go when the request is disposed.
 */
using UserDialogSystem;

namespace Zumlo.Family;

public enum BrowserDialogResult { ClosedByUser = 0 }

/// <summary>Lies behind a page in the in-app browser, and closes it.</summary>
public sealed class BrowserDialog : UserDialog<BrowserDialogResult>
{
    public const string Template = "ZumloFamily/BrowserDialog", UrlKey = "url";

    readonly Button closeButton = new();
    readonly View spinnerScreen = new();
    IOSBrowserDialog? browserDialog;
    /// <summary>
    /// Null in a scene without a ZumloFamilyManager; the dialog then works without logging.
    /// </summary>
    IAnalytics? analytics;

    public SceneObject Build() => Overlay(PlainDialog(4.7f, Busy().With(spinnerScreen).Margin(0.6f), CloseButton(closeButton))).Named(nameof(BrowserDialog)).Fading(this);

    // Not at its start: the request comes before that.
    protected override void OnCreated() => analytics = World.Scenes.Find<ZumloFamilyManager>()?.Analytics;

    protected override void OnRequestSubscribed(IObserver<BrowserDialogResult> observer, Dictionary<string, object?> parameters)
    {
        Listen(closeButton.Clicked, Close);
        analytics?.LogEvent("Browser Dialog Shown");
        browserDialog = new IOSBrowserDialog();
        // The key must be present, or the lookup throws; a null value becomes an empty address.
        browserDialog.OpenURL((string?)parameters[UrlKey] ?? "");
    }

    protected override void OnRequestDisposed() => RemoveListeners();

    /// <summary>
    /// Escape gives no answer, so the request waits for the close button.
    /// </summary>
    protected override void OnRequestEscaped() { }

    void Close()
    {
        if (!World.Application.IsEditor)
            browserDialog?.Dismiss();
        analytics?.LogEvent("Browser Dialog Closed");
        Answer(BrowserDialogResult.ClosedByUser);
    }
}

public sealed class BrowserDialogProvider() : UserDialogProvider<BrowserDialogResult>(BrowserDialog.Template);

/// <summary>Nothing in the game uses this class.</summary>
public static class BrowserDialogExtension
{
    /// <summary>
    /// Must use the key that OnRequestSubscribed reads.
    /// </summary>
    public static IObservable<BrowserDialogResult> RequestBrowserDialog(this IUserDialogManager manager, string url) =>
        manager.Request<BrowserDialogResult>(new() { [BrowserDialog.UrlKey] = url });
}
