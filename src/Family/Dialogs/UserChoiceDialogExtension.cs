/*
 * Packs the words of common alerts and questions into the parameters that the dialog for bool
 * answers reads. Each method only calls Request on the manager, which shows nothing until the
 * caller subscribes. The keys that are set decide what the window offers.
 */
using static UserDialogSystem.UserChoiceDialog;
using static UserDialogSystem.UserDialog;

namespace UserDialogSystem;

/// <summary>The usual alerts and questions. True is the answer of the OK button.</summary>
public static class UserChoiceDialogExtension
{
    public static IObservable<bool> RequestAlert(this IUserDialogManager manager, string? message, string? ok) =>
        manager.Request<bool>(new() { [MessageKey] = message, [OkKey] = ok });

    public static IObservable<bool> RequestAlert(this IUserDialogManager manager, string? title, string? message, string? ok) =>
        manager.Request<bool>(new() { [TitleKey] = title, [MessageKey] = message, [OkKey] = ok });

    /// <summary>
    /// The close button and the ground behind the window both answer false, so the caller can tell
    /// them from OK.
    /// </summary>
    public static IObservable<bool> RequestCancellableAlert(this IUserDialogManager manager, string? message, string? ok) =>
        manager.Request<bool>(new() { [MessageKey] = message, [OkKey] = ok, [CloseButtonKey] = true });

    /// <summary>
    /// A null title hides the heading, and a null cancel leaves OK as the only button.
    /// </summary>
    public static IObservable<bool> RequestChoice(this IUserDialogManager manager, string? title, string? message, string? ok, string? cancel) =>
        manager.Request<bool>(new() { [TitleKey] = title, [MessageKey] = message, [OkKey] = ok, [CancelKey] = cancel });

    public static IObservable<bool> RequestChoice(this IUserDialogManager manager, string? title, string? message, string? ok, string? cancel, bool progress) =>
        manager.Request<bool>(new() { [TitleKey] = title, [MessageKey] = message, [OkKey] = ok, [CancelKey] = cancel, [ProgressKey] = progress });
}
