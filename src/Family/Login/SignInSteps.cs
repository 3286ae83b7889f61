using UserDialogSystem;
using Vexo.Backend.OAuth;

namespace Zumlo.Family.Login;

/// <summary>What the start and the login screens do alike.</summary>
static class SignInSteps
{
    /// <summary>An answer that names nobody is a failure like any other.</summary>
    public static IObservable<UserData> RequireUserData(this IZumloFamilyService service, string? userId) => service.GetUserData(userId ?? "").Select(static data =>
        data is { user.uuid.Length: > 0 } ? data : throw new InvalidDataException("Get user data failed. This should no longer happen since we have stub users."));

    public static IObservable<AuthorizationToken> ExchangeSharedLogin(this ZumloFamilyManager manager, SharedLoginUser account) =>
        manager.Service.SharedLoginTokenExchange(account.oauth?.id_token ?? "", account.oauth?.device_secret ?? "", manager.Settings.oauthClientIdMobile);

    public static IObservable<bool> AlertSharedLoginFailed(this ZumloFamilyManager manager) =>
        manager.UserDialogManager.RequestAlert(manager.LocalizeText("shared_login_failed"), manager.LocalizeText("change_user_continue"));
}
