using Vexo.Backend.Authenticator;
using Vexo.Backend.OAuth;

namespace Zumlo.Family.Login;

/// <summary>Tells who is signed in now; null when nobody is.</summary>
public delegate void CurrentUserEvent(string? userId);

/// <summary>The parent's sign-in, and the accounts that the maker's other apps share with this one.</summary>
public interface ILoginAccessController
{
    event CurrentUserEvent? OnCurrentUserChanged;

    /// <summary>A sign-in or a renewal has brought a token. The user changes only with <see cref="SetTokenAndUser"/>.</summary>
    event Action<AuthorizationToken>? OnSuccessfulAuthentication;

    event Action<string>? OnFailedAuthentication;
    event Action<string>? OnFailedGetUserInfo;

    /// <summary>The parent has said no on the sign-in page: nothing went wrong.</summary>
    event Action? OnCancelLogin;

    string? CurrentUserID { get; set; }
    bool CurrentUserIsStubUser { get; }
    string? PreviousUserID { get; }
    bool PreviousUserWasStubUser { get; set; }
    bool LoggedIn { get; }
    bool LoggingIn { get; }
    bool SessionExpired { get; }

    IObservable<AuthorizationToken> RefreshSession();
    IObservable<AuthorizationToken> Authenticate();

    /// <summary>Gives the id of the user who was signed out. It does not wait for the server.</summary>
    IObservable<string> Logout();

    void LoadSession();

    /// <summary>Begins a sign-in whose outcome only the events tell.</summary>
    void AttemptAuthenticate();

    void CancelAttempt();

    /// <summary>The caller saves the session.</summary>
    void SetTokenAndUser(AuthorizationToken token);

    /// <param name="backendEnvironment">Empty: the accounts of all environments.</param>
    SharedLoginUsersList GetUsersFromSharedKeystore(bool clearCache, string backendEnvironment);

    void AddUserToSharedKeystore(SharedLoginUser user);
    void RemoveUserFromSharedKeystore(string? uuid);
    void ClearSharedKeystore();
}

/// <summary>Announces who signs the requests from now on; null after a logout.</summary>
public interface IAuthenticatorProvider
{
    event Action<IAuthenticator?>? OnAuthenticatorSet;
}

public static class LoginAccessControllerExtension
{
    public static bool LoggedInAndSessionValid(this ILoginAccessController? controller)
    {
        if (controller == null)
            Log.Error("LoggedInAndSessionValid null controller");
        return controller is { LoggedIn: true, SessionExpired: false };
    }
}
