using Vexo.Backend.OAuth;
using Vexo.Backend.UserBackend;

namespace Vexo.LoginAccess;

/// <summary>Tells the new user; null after a logout.</summary>
public delegate void LoginAccessUserCallback(IUserInfo? user);

/// <summary>Who is signed in, kept from one run to the next.</summary>
public interface ILoginAccessController
{
    event LoginAccessUserCallback? OnCurrentUserChanged;

    IUserInfo? CurrentUser { get; }
    bool LoggedIn { get; }
    bool LoggingIn { get; }

    /// <summary>There is no token, or its time is over.</summary>
    bool SessionExpired { get; }

    Task<IUserInfo> RefreshSession(CancellationToken cancellationToken);
    Task<IUserInfo> Login(CancellationToken cancellationToken);

    /// <summary>Answers with the user who was signed out.</summary>
    Task<IUserInfo> Logout(CancellationToken cancellationToken, bool forceLogout = false);

    /// <summary>Takes up the saved session, if there is one. It fails if that cannot be read.</summary>
    void LoadSession();
}

public sealed class LoginAccessException(string message, Exception? innerException = null) : Exception(message, innerException);

public static class LoginAccessControllerExtensions
{
    public static bool LoggedInAndSessionValid(this ILoginAccessController controller) => controller is { LoggedIn: true, SessionExpired: false };

    /// <summary>The user, after a renewal if the session needs one.</summary>
    public static async Task<IUserInfo> CheckOrRefreshSession(this ILoginAccessController controller, CancellationToken cancellationToken)
    {
        if (!controller.LoggedIn)
            throw new LoginException("No session to refresh");
        return controller.LoggedInAndSessionValid() ? controller.CurrentUser! : await controller.RefreshSession(cancellationToken);
    }
}
