using Newtonsoft.Json.Linq;
using Quillfen.AccountServices.Profiles.Synchronization;
using Quillfen.Tallyvale.Tests.Service;
using Vexo.Backend.OAuth;
using Vexo.Backend.UserBackend;
using Vexo.LoginAccess;
using Zumlo.Synchronization;

namespace Quillfen.Tallyvale.Tests;

public sealed class CompositionTests
{
    [Theory]
    [InlineData("teacherCodes", null, "teacherCodes\" of the edition \"classroom\" is missing")]
    [InlineData("teacherCodes", "[0]", "only numbers from 1 to 99999")]
    [InlineData("teacherCodes", "[100000]", "only numbers from 1 to 99999")]
    [InlineData("teacherCodes", "[1234, 2, 12]", "the beginning of another")]
    [InlineData("teacherCodes", "[7, 7]", "the beginning of another")]
    [InlineData("profileCapacity", "0", "accounts.profileCapacity")]
    [InlineData("loginAccessMode", "'Offline mode'", "accounts.loginAccessMode")]
    [InlineData("loginAccessMode", "'TeacherStudent'", "accounts.localProfilesEnabled\" of the edition \"classroom\" must be false")]
    [InlineData("teacherCode", "[1]", "is unknown")]
    public void A_wrong_setting_is_named(string setting, string? value, string sentence)
    {
        var edition = Classroom.Settings(settings =>
        {
            ((JObject)settings).Remove(setting);
            if (value != null)
                settings[setting] = JToken.Parse(value);
        });

        Assert.Contains(sentence, Assert.Throws<SettingException>(() => AccountSettings.Of(edition)).Message);
    }

    [Fact]
    public void An_installer_that_breaks_its_promise_stops_the_start()
    {
        var builder = new ContainerBuilder();
        new Idle().Install(builder);

        Assert.Equal("Idle does not bind a type IAnalytics", Assert.Throws<InvalidOperationException>(() => builder.Build()).Message);
    }

    [Fact]
    public void With_servers_the_real_clients_are_bound_and_the_sign_in_page_learns_who_comes()
    {
        var service = TestService.Fresh();
        var address = service.Address.ToString()!.TrimEnd('/');
        using var room = new Classroom(settings => ((JObject)settings).Merge(JObject.FromObject(new
        {
            loginAccessMode = "TeacherStudent",
            localProfilesEnabled = false,
            backend = new { host = address, oauthSettings = new { clientId = OAuthServer.ClientId, authorizationEndpoint = address, tokenEndpoint = address, sessionDestructionEndpoint = address } },
            connectionChecker = new { endpoint = address + "/nobody-home" },
            cloud = new { address },
        })));

        room.Speak("fi-FI");
        room.Resolve<IUserTypeManager>().UserType = UserType.Student;

        var oauth = Assert.IsType<OAuthManager>(room.Resolve<IOAuthManager>()).Settings;
        Assert.Equal("http://127.0.0.1:12345", oauth.redirectUri);
        Assert.Equal(["locale=fi", "user_type=profile"], oauth.AdditionalAuthorizationParameters.Select(static pair => $"{pair.Key}={pair.Value}").Order());
        Assert.IsType<OAuthenticator>(Assert.IsType<GroupService>(room.Resolve<IGroupService>()).Authenticator);
        Assert.False(room.Resolve<ILoginAccessController>().LoggedIn);

        Assert.True(room.Game.Await(room.Resolve<IConnectionChecker>().Ping(TestContext.Current.CancellationToken)));
        room.Resolve<ConnectionChecker.Settings>().endpoint = OAuthServer.OwnRedirectUri();
        Assert.False(room.Game.Await(room.Resolve<IConnectionChecker>().Ping(TestContext.Current.CancellationToken)));

        room.Restart();
        Assert.Equal(UserType.Student, room.Resolve<IUserTypeManager>().UserType);
    }

    [Theory]
    [InlineData(Platform.Linux, "http://127.0.0.1:12345", "ours")]
    [InlineData(Platform.Android, "tally://oauth/callback", "developers")]
    public void A_developers_phone_signs_in_as_another_client_and_the_settings_stay_as_they_are(Platform platform, string redirect, string client)
    {
        using var game = new HeadlessGame(contentFolder: ContentFolder.Find());
        (game.World.Application.Platform, game.World.Application.IsEditor) = (platform, false);
        BuildEnv.instance.Dict["BUILD_CUSTOM_URI_SCHEME"] = "tally";
        var installer = new BackendScriptableInstaller
        {
            loginAccessMode = new("OFFLINE"),
            settings = new() { oauthSettings = new() { clientId = "ours", tokenEndpoint = "https://real/t", revokeTokenEndpoint = "https://real/r" } },
            oAuthOverrideSettings = new() { devMobileClientId = "developers", productionHost = "real", developmentHost = "trial" },
        };
        using var scope = game.World.Scope.BeginLifetimeScope(builder =>
        {
            builder.RegisterInstance(new BackendScriptableInstaller.Settings { isDev = true, useDevBackend = true });
            installer.Install(builder);
        });

        var oauth = scope.Resolve<OAuthSettings>();

        Assert.Equal((redirect, client, "https://trial/t", "https://real/r"), (oauth.redirectUri, oauth.clientId, oauth.tokenEndpoint, oauth.revokeTokenEndpoint));
        Assert.Equal("", installer.settings.oauthSettings.redirectUri);
        Assert.True(scope.Resolve<BackendScriptableInstaller.Settings>().useStubs);
    }

    [Fact]
    public void Beside_the_doubles_of_the_backend_a_game_goes_to_the_cloud_in_memory()
    {
        using var room = new Classroom();
        var ann = room.Add("Ann");
        room.Play(ann);
        room.Finish(room.Sessions.GetCurrent()!.Quit());
        using var scope = room.Game.World.Scope.BeginLifetimeScope(new ProfileOnlineManagerInstaller().Install);
        using var game = scope.Resolve<Func<IProfile, ProfileStateCloudSynchronizer>>()(ann);

        room.Finish(game.Synchronize(TestContext.Current.CancellationToken));

        var cloud = scope.Resolve<IFactory<IProfile, ICloudStorageServiceWithRefreshableToken>>().Create(ann);
        Assert.Equal(game.StateManager.GetState()!.Data, room.Game.Await(cloud.Read(TeacherSteps.StatePath, token: TestContext.Current.CancellationToken)).File);
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void The_screen_reader_is_offered_only_by_an_edition_that_has_one(bool useStub)
    {
        using var room = new Classroom(settings => settings["accessibility"] = JObject.FromObject(new { useStub }));

        room.Press("gear");

        Assert.Equal(!useStub, room.Game.Texts().Contains("Accessibility"));
    }

    sealed class Idle : StandaloneScriptableInstaller<IAnalytics>
    {
        protected override void InstallBindings(ContainerBuilder builder) { }
    }
}
