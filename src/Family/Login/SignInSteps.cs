using UserDialogSystem;
using Vexo.Backend.OAuth;
using Vexo.Net;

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

    /// <summary>The server has said no, so trying again will not help.</summary>
    public static bool IsRefusal(this Exception failure) => failure is WebRequestErrorException { StatusCode: HttpStatusCode.BadRequest or HttpStatusCode.Unauthorized };

    public static bool IsUnauthorized(this Exception failure) => failure is WebRequestErrorException { StatusCode: HttpStatusCode.Unauthorized };

    public static bool IsNotFound(this Exception? failure) => failure != null && (failure is WebRequestException { ResponseCode: 404 } || failure.InnerException.IsNotFound());

    /// <summary>For the log: without the answer's text, which may quote the request and its secrets.</summary>
    public static string Summary(this Exception failure) => failure switch
    {
        WebRequestErrorException observed => observed.RawErrorMessage,
        WebRequestException awaited => awaited.Error,
        _ => failure.Message,
    };
}
