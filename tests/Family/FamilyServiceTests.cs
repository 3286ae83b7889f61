using System.Reactive.Threading.Tasks;
using System.Web;
using Microsoft.AspNetCore.Http;
using Quillfen.Tallyvale.Tests.Service;
using Vexo.Backend.Authenticator;
using Vexo.Backend.OAuth;
using Vexo.Net;

namespace Quillfen.Tallyvale.Tests;

public sealed class FamilyServiceTests : IDisposable
{
    readonly Household home = Household.Online(scene: Household.EmptyScene);

    IZumloFamilyService Client => home.Manager.Service;
    FamilyBackend Backend => home.Service.Get<FamilyBackend>();

    public void Dispose() => home.Dispose();

    [Fact]
    public void An_anonymous_account_is_made_and_its_device_secret_buys_a_token_for_a_sister_app()
    {
        var token = SignInAnonymously();
        var id = home.Manager.LoginAccessController.CurrentUserID!;
        Assert.True(Ask(Client.GetUserData(id))!.user!.IsStub);
        Assert.Matches("^Platform/Editor;AppVersion/.+;AppName/Tallyvale;DeviceType/tablet$", home.Service.Requests.Last().Headers["X-Zumlo-Tracking"]);

        var exchanged = Ask(Client.SharedLoginTokenExchange(token.id_token!, token.device_secret!, OAuthServer.ClientId));
        Assert.Equal(id, JWTTokenDecoder.ExtractUserIDFromToken(exchanged.access_token!));
        Assert.DoesNotContain("Authorization", home.Service.Requests.Last().Headers.Keys);

        var strangers = home.Game.Await(Client.CreateStubUser(TestContext.Current.CancellationToken)).device_secret!;
        var refusal = Assert.Throws<WebRequestErrorException>(() => Ask(Client.SharedLoginTokenExchange(token.id_token!, strangers, OAuthServer.ClientId)));
        Assert.Equal(400, (int)refusal.StatusCode);

        var (first, second) = home.Service.RequestsTo(FamilyBackend.Users + "/stub") is [var one, var other] ? (one, other) : default;
        Assert.Equal(first.Query, second.Query);
        Assert.NotEqual(first.Text, second.Text);
        Assert.Equal("openid device_sso", HttpUtility.ParseQueryString(first.Query)["scope"]);
    }

    [Fact]
    public void Reports_are_sent_for_a_child_and_an_anonymous_family_moves_to_a_parent()
    {
        var token = SignInAnonymously();
        var id = home.Manager.LoginAccessController.CurrentUserID!;
        var child = Backend.AddChild(id, "Mila");

        Assert.Contains("lastUpdated", Ask(Client.UploadAppReport(id, child.Id, """{"apples":3}""")));
        Assert.Equal((child.Id, "com.quillfen.tallyvale", 3), Backend.Reports.Select(static told => (told.Child, told.App, (int)told.Report["apples"]!)).Single());
        Assert.Equal($"{id}@school.example", Ask(Client.GetEmail()));

        home.Game.Await(Client.MigrateStubUser(id, token.access_token!, "parent", TestContext.Current.CancellationToken));
        Assert.Equal([child], Backend.ChildrenOf("parent"));
    }

    [Fact]
    public void Failures_reach_the_caller_as_they_are_and_no_id_leads_to_another_route()
    {
        Assert.Throws<CannotAuthenticateException>(() => Ask(Client.GetEmail()));
        SignInAnonymously();

        Assert.Throws<WebRequestErrorException>(() => Ask(Client.GetUserData("../authenticate?")));
        Assert.Equal("/rest/users/..%2Fauthenticate%3F/data", home.Service.Requests.Last().Path);
        Assert.Throws<ArgumentException>(() => Ask(Client.GetUserData("..")));

        home.Service.Troubles.Add(FamilyBackend.Users, Trouble.Echo, times: 1);
        Assert.Throws<WebRequestErrorException>(() => Ask(Client.GetUserData("x")));
        home.Service.Troubles.Add(FamilyBackend.Users, Trouble.Status(401), times: 1);
        Assert.Equal(401, (int)Assert.Throws<WebRequestErrorException>(() => Ask(Client.GetUserData("x"))).StatusCode);
        Assert.True(home.Logged("HandleWebRequestException-GetUserData for request"));
    }

    [Theory]
    [InlineData("de", "WEBVTT Hallo")]
    [InlineData("es", null)]
    [InlineData("f", null)]
    public void Subtitles_are_found_through_the_redirect_and_two_playlists(string language, string? expected)
    {
        var (troubles, address) = (home.Service.Troubles, home.Service.Address);
        troubles.Add("/link", new((http, _) => Results.Redirect($"{address}/master.m3u8").ExecuteAsync(http)));
        troubles.Add("/master.m3u8", Trouble.Status(200, string.Join("\r\n", "#EXTM3U", Track("fr"), Track("de"))));
        troubles.Add("/a/b/de/index.m3u8", Trouble.Status(200, "#EXTM3U\n../../texttrack/x.vtt\n"));
        troubles.Add("/a/texttrack/x.vtt", Trouble.Status(200, "WEBVTT Hallo"));

        var subtitles = Client.LoadSubtitles($"{address}/link", language);

        if (expected != null)
            Assert.Equal(expected, Ask(subtitles));
        else
            Assert.Equal($"no subtitle for language:{language}", Assert.Throws<InvalidDataException>(() => Ask(subtitles)).Message);

        string Track(string code) => $"#EXT-X-MEDIA:TYPE=SUBTITLES,LANGUAGE=\"{code}\",URI=\"{address}/a/b/{code}/index.m3u8\"";
    }

    T Ask<T>(IObservable<T> request) => home.Game.Await(request.ToTask());

    AuthorizationToken SignInAnonymously()
    {
        var token = home.Game.Await(Client.CreateStubUser(TestContext.Current.CancellationToken));
        home.Manager.LoginAccessController.SetTokenAndUser(token);
        return token;
    }
}
