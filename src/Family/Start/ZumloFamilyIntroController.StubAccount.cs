/*
 * Signs the device in to an anonymous account. LoadOrCreateStubUser exchanges the first anonymous
 * login in the shared keystore for a token, or has the backend make a new account if there is
 * none. Both ways pass through SignIn, which checks and stores the token, and then return to
 * CheckHasAccess. Failures go to PlayOrOfferRetry, except that a refused shared login is removed
 * and the search starts again.
 */
using UserDialogSystem;
using Vexo.Backend.OAuth;

namespace Zumlo.Family;

// The anonymous account: that of a sister app on this device, or a new one.
public partial class ZumloFamilyIntroController
{
    void LoadOrCreateStubUser()
    {
        if (Login.GetUsersFromSharedKeystore(clearCache: false, manager.EnvironmentName).stubUsers is [var shared, ..])
        {
            Log.Info("Stub user found in shared login. Try login with the shared stub user.");
            LoginWithStubUserFromSharedLogin(shared);
        }
        else
        {
            Log.Info("No stub users found in shared login. We create a new one instead.");
            this.Run(CreateStubUser);
        }
    }

    /// <summary>
    /// SignIn runs inside Do, so what it throws reaches the failure handler like an error of the
    /// exchange, and CheckHasAccess runs only once the token is stored.
    /// </summary>
    void LoginWithStubUserFromSharedLogin(SharedLoginUser account) =>
        manager.ExchangeSharedLogin(account).Do(token => SignIn(token, account.username)).Subscribe(this, _ => CheckHasAccess(), failure =>
        {
            Log.Error($"SharedLoginTokenExchange failed:{failure.Summary()}");
            if (!failure.IsRefusal())
            {
                PlayOrOfferRetry(failure, "\n[LoginWithStubUserFromSharedLogin]", "ok", () => LoginWithStubUserFromSharedLogin(account));
                return;
            }
            // Without the removal, CheckHasAccess could find the same refused account again and go
            // round in a circle.
            Login.RemoveUserFromSharedKeystore(account.uuid);
            manager.AlertSharedLoginFailed().Subscribe(this, _ => CheckHasAccess());
        });

    async Task CreateStubUser(CancellationToken token)
    {
        Log.Info(nameof(CreateStubUser));
        // Running out of patience cancels only this inner token, so the catch below treats it as a
        // failure; when the outer token is cancelled, the filter lets the exception pass.
        using var patience = TimeLimit.OnGameTime(Patience, token);
        try
        {
            SignIn(await manager.Service.CreateStubUser(patience.Token), User.StubPrefix);
        }
        catch (Exception e) when (!token.IsCancellationRequested)
        {
            LogFailure("No anonymous account could be made", e);
            PlayOrOfferRetry(e, $"   [StubUser] {ReasonOf(e)}", "retry", () => this.Run(CreateStubUser));
            return;
        }
        Log.Info("New stub user created.");
        CheckHasAccess();
    }

    /// <param name="token">Names the account.</param>
    /// <param name="username">Tells whose it is, whatever becomes of the backend's answer.</param>
    void SignIn(AuthorizationToken token, string? username)
    {
        token.Refresh(token); // gives it a time of issue
        if (token.Expired || string.IsNullOrEmpty(JWTTokenDecoder.ExtractUserIDFromToken(token.access_token ?? "")))
            throw new InvalidDataException("The new token signs nobody in.");
        Login.SetTokenAndUser(token);
        Data.userData = new() { user = new() { uuid = Login.CurrentUserID, username = username } };
    }

    static string ReasonOf(Exception failure)
    {
        // Only a web failure that carries a text can tell an error number: code 12 gives "Error
        // #12", a text that parses to null gives the exception's message, and one that cannot be
        // parsed gives an empty string.
        if (failure is not WebRequestException { Text.Length: > 0 } refusal)
            return failure.Message;
        try
        {
            return StubUserService.ParseFromJson<ZumloBackendException>(refusal.Text) is { } told ? $"Error #{told.errorCode}" : failure.Message;
        }
        catch (ArgumentException)
        {
            return "";
        }
    }

    void PlayOrOfferRetry(Exception failure, string details, string buttonKey, Action retry)
    {
        // Whoever has had access before goes on playing. Of the others, those whose request went
        // unanswered wait for the network, and the rest see an alert whose button runs the same
        // step again.
        if (Data.hadAccessToGameLastTimeOnline)
        {
            loadingScreen.Complete();
            SkipToGame("GoTo Game Due To Backend Error");
        }
        else if (failure.IsUnanswered())
            manager.InternetGate.ShowNoConnectionPopup(retry).EndWith(this);
        else
            GenericAlert(details, buttonKey, retry);
    }

    protected void GenericAlert(string details, string buttonKey, Action then) => Alert(
        manager.LocalizeText("generic_error_unexpected_title"), manager.LocalizeText("generic_error_unexpected_message") + details, manager.LocalizeText(buttonKey), then);

    void Alert(string? title, string message, string? button, Action then) => manager.UserDialogManager.RequestAlert(title, message, button).Subscribe(this, _ => then());
}
