using System.Reactive.Threading.Tasks;
using Newtonsoft.Json.Linq;
using Quillfen.Tallyvale.Tests.Service;
using Vexo.Backend.OAuth;
using Zumlo.Profiles;

namespace Quillfen.Tallyvale.Tests;

public sealed class LoginAccessTests : IDisposable
{
    const string SessionKey = "ZumloFamilySession";

    readonly Household home = Household.Online(static settings => settings["family"]!["backendSettings"]!["backendEnvironment"] = "qa", Household.EmptyScene, start: false);

    public LoginAccessTests()
    {
        home.Keystore = new SharedLoginStorageStub();
        home.Restart();
    }

    ILoginAccessController Login => home.Manager.LoginAccessController;
    Session Session => home.Manager.Session;

    public void Dispose() => home.Dispose();

    [Theory]
    [InlineData("""{"token":{"access_token":"a-secret""")]
    [InlineData("")]
    [InlineData(null)]
    [InlineData("""{"backendEnvironmend":3}""")]
    [InlineData("""{"backendEnvironment":"a-secret"}""")]
    [InlineData("""{"backendEnvironment":77}""")]
    [InlineData("""{"backendEnvironment":3,"token":{"access_token":"a-secret"}}""")]
    [InlineData("""{"backendEnvironment":3,"token":{"access_token":"a-secret.abcde.x"}}""")]
    public void A_damaged_session_starts_signed_out_and_keeps_the_children(string? record)
    {
        home.Manager.ProfileManager.Add(new Profile("mila", "Mila"));
        home.Close();
        if (record == null)
            home.Stored.Delete(SessionKey);
        else
            home.Stored.Set(SessionKey, record);

        for (var start = 0; start < 2; start++)
        {
            home.Restart();
            Assert.False(Login.LoggedIn);
            Assert.Equal(BackendEnvironment.qa, Session.Data.backendEnvironment);
            Assert.Single(home.Manager.ProfileManager);
            Assert.False(home.Logged("a-secret"));
        }
    }

    [Fact]
    public void Listeners_hear_of_another_user_and_not_of_every_save()
    {
        List<string?> heard = [];
        Session.OnUserIdModified += heard.Add;
        Session.Save();
        Session.Data.userData = new() { user = new() { uuid = "pia", username = "Stub_user_1" } };
        Session.Save();
        Session.Save();
        Assert.False(Session.Data.IsStubUser);
        Session.Delete();
        Session.Save();

        Assert.Equal(["pia", null, null], heard);
    }

    [Fact]
    public void A_renewed_token_is_stored_at_once_and_the_device_secret_outlasts_it()
    {
        var token = SignIn();
        var (secret, first) = (token.device_secret, token.refresh_token);

        home.Game.Await(Login.RefreshSession().ToTask(TestContext.Current.CancellationToken));
        home.Restart();

        Assert.True(Login.LoggedInAndSessionValid());
        Assert.NotEqual(first, Session.AuthorizationToken!.refresh_token);
        Assert.Equal(secret, Session.DeviceSecret);
        Assert.DoesNotContain(secret!, Session.ToString());
        home.Game.Step();
        Assert.Equal(Login.CurrentUserID, home.Game.World.Application.CrashMetadata["userid"]);
    }

    [Fact]
    public void A_renewed_token_is_stored_even_if_nobody_waits_for_it_any_more()
    {
        var token = SignIn();
        var first = token.refresh_token;

        Login.RefreshSession().Subscribe().Dispose();
        home.Game.WaitFor(() => token.refresh_token != first);
        home.Restart();

        Assert.NotEqual(first, Session.AuthorizationToken!.refresh_token);
    }

    [Fact]
    public void An_older_session_gets_its_device_secret_out_of_the_token()
    {
        var token = SignIn();
        Session.Data.deviceSecret = Session.Data.idToken = null;

        home.Game.Await(MissingDeviceSecretPatch.Patch(home.Manager));

        var stored = JObject.Parse(home.Stored.Get(SessionKey)!);
        Assert.Equal((token.device_secret, token.id_token), ((string?)stored["deviceSecret"], (string?)stored["idToken"]));
    }

    [Theory]
    [InlineData("revoked")]
    [InlineData("cut")]
    [InlineData("nowhere")]
    public void A_logout_ends_here_whatever_becomes_of_the_token_there(string fate)
    {
        var token = SignIn();
        var id = Login.CurrentUserID;
        Session.Data.userData = new() { user = new() { uuid = id } };
        if (fate == "cut")
            home.Service.Troubles.Add(OAuthServer.RevokePath, Trouble.Cut);
        if (fate == "nowhere")
            home.Manager.BackendSettings.oauthSettings.revokeTokenEndpoint = "";

        Assert.Equal(id, home.Game.Await(Login.Logout().ToTask(TestContext.Current.CancellationToken)));

        Assert.True(Login is { LoggedIn: false, SessionExpired: true });
        Assert.Equal(id, Session.Data.userId);
        Assert.Empty(home.Service.SecretsIn(string.Concat(Directory.GetFiles(home.Folder).Select(File.ReadAllText))));
        Assert.Throws<LoginException>(() => home.Game.Await(Login.Logout().ToTask(TestContext.Current.CancellationToken)));
        home.Game.WaitFor(() => fate == "nowhere" || home.Logged(fate == "revoked" ? "RevokeToken complete" : "Error revoking"));
        Login.SetTokenAndUser(token);
        Assert.Equal(fate == "revoked", Record.Exception(() => home.Game.Await(home.Manager.Service.GetEmail().ToTask(TestContext.Current.CancellationToken))) != null);
    }

    [Fact]
    public void A_logout_does_not_wait_for_the_server_whose_late_answer_leaves_the_next_user_signed_in()
    {
        var former = SignIn();
        var answer = new TaskCompletionSource();
        home.Service.Troubles.Add(OAuthServer.RevokePath, Trouble.HeldUntil(answer.Task));
        var isOut = false;

        Login.Logout().Subscribe(_ => isOut = true);
        Assert.True(isOut);
        SignIn();
        answer.SetResult();
        home.Game.WaitFor(() => home.Logged("RevokeToken complete"));

        Assert.True(Login.LoggedInAndSessionValid());
        home.Game.Await(Login.RefreshSession().ToTask(TestContext.Current.CancellationToken));
        Login.SetTokenAndUser(former);
        Assert.Throws<OAuthException>(() => home.Game.Await(Login.RefreshSession().ToTask(TestContext.Current.CancellationToken)));
    }

    [Fact]
    public void A_sign_in_that_fails_before_the_browser_opens_does_not_block_the_next()
    {
        List<string> failures = [];
        Login.OnFailedAuthentication += failures.Add;
        Login.OnFailedGetUserInfo += failures.Add;

        Login.AttemptAuthenticate(); // no page is set
        Assert.Equal(2, failures.Count);
        Assert.False(Login.LoggingIn);

        home.Manager.BackendSettings.oauthSettings.authorizationEndpoint = home.Service.OAuth.AuthorizationEndpoint;
        Login.AttemptAuthenticate();
        Assert.Throws<LoginException>(Login.AttemptAuthenticate);
    }

    [Fact]
    public void The_keystore_holds_each_account_once_in_the_form_that_the_sister_apps_read()
    {
        home.Keystore.SetUsersListJson("""{"users":[{"uuid":"far","environment":"stage"},null],"more":1}""");
        Login.AddUserToSharedKeystore(Account("a", "stub_user_1"));
        Assert.Single(Login.GetUsersFromSharedKeystore(clearCache: false, "qa").stubUsers);
        Login.AddUserToSharedKeystore(Account("a", "pia"));
        Login.AddUserToSharedKeystore(Account("b", "paul", secret: " "));

        Assert.Equal(["a", "far"], Login.GetUsersFromSharedKeystore(clearCache: true, "").users.Select(static user => user.uuid));
        Assert.Equal(1, Login.GetUsersFromSharedKeystore(clearCache: false, "qa").Count);
        Login.RemoveUserFromSharedKeystore("far");
        Assert.Equal(
            """{"users":[{"username":"pia","uuid":"a","name":null,"avatar":null,"oauth":{"expires":1000,"id_token":"id","device_secret":"secret"},"environment":"qa","is_stub_user":"False"}],"stubUsers":[],"Count":1}""",
            home.Keystore.GetUsersListJson());

        home.Keystore.SetUsersListJson("{{{");
        Assert.Equal(0, Login.GetUsersFromSharedKeystore(clearCache: true, "").Count);
        Assert.Equal("""{"users":[],"stubUsers":[]}""", home.Keystore.GetUsersListJson());

        static SharedLoginUser Account(string id, string name, string secret = "secret") => GetSharedLoginUserExtension.GetSharedLoginUserFromUserData(
            new() { user = new() { uuid = id, username = name } }, new() { IssuedAt = DateTime.UnixEpoch.ToLocalTime(), expires_in = 1 }, "id", secret, "qa");
    }

    AuthorizationToken SignIn()
    {
        var token = home.Game.Await(home.Manager.Service.CreateStubUser(TestContext.Current.CancellationToken));
        token.Refresh(token);
        Login.SetTokenAndUser(token);
        Session.Save();
        return token;
    }
}
