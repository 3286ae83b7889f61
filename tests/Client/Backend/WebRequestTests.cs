using System.Reactive.Threading.Tasks;
using Microsoft.AspNetCore.Http;
using Quillfen.Tallyvale.Tests.Service;
using Vexo.Net;

namespace Quillfen.Tallyvale.Tests;

public sealed class WebRequestTests : IDisposable
{
    readonly TestService service = TestService.Fresh();
    readonly HeadlessGame game = new();

    string Me => $"{service.Address}/api/v2/profiles/me";

    public void Dispose() => game.Dispose();

    [Theory]
    [InlineData("401", WebResult.ProtocolError, 401)]
    [InlineData("cut", WebResult.ConnectionError, 0)]
    [InlineData("lost", WebResult.ConnectionError, 0)]
    [InlineData("garbage", WebResult.DataProcessingError, 200)]
    public void A_failure_tells_its_kind_and_never_the_address(string trouble, WebResult result, int status)
    {
        service.Troubles.Add("/api", Trouble.Named(trouble));

        var failure = Fails(new("GET", $"{Me}?sig=secret") { AnswerLimit = 10 });

        Assert.Equal((result, status), (failure.Result, failure.ResponseCode));
        Assert.DoesNotContain("secret", failure.ToString());
    }

    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void Silence_ends_as_a_time_out_even_in_a_pause_and_a_cancellation_stays_one(bool withProgress)
    {
        var silence = service.Troubles.Add("/api", Trouble.Silence);
        using var cancellation = new CancellationTokenSource();
        var progress = withProgress ? new Progress<float>() : null;
        var timedOut = new WebRequest("GET", Me).Send(CancellationToken.None, progress);
        var cancelled = new WebRequest("GET", Me).Send(cancellation.Token, progress);
        game.World.SetPaused(true);
        game.WaitFor(() => silence.Hits == 2);

        cancellation.Cancel();
        game.WallClock.RingTimers();

        Assert.Equal("Request timeout", Assert.Throws<WebRequestException>(() => game.Await(timedOut)).Message);
        Assert.Null(Assert.ThrowsAny<OperationCanceledException>(() => game.Await(cancelled)).InnerException); // no mistake of ours
    }

    [Fact]
    public void Plain_http_never_leaves_this_machine_not_even_by_a_redirect()
    {
        RedirectOnce("http://server.invalid/");

        Assert.All([Me, "http://server.invalid/", "file:///etc/passwd", ""], address => Assert.Contains("neither https", Fails(new("GET", address)).Error));
    }

    [Theory]
    [InlineData("127.0.0.1", true)]
    [InlineData("localhost", false)]
    public void A_redirect_takes_the_sign_in_along_only_to_the_same_server(string host, bool isSigned)
    {
        RedirectOnce(service.OAuth.LogoutEndpoint.Replace("127.0.0.1", host));

        game.Await(new WebRequest("GET", Me) { Headers = { ["Authorization"] = "Bearer x" } }.Send(CancellationToken.None));

        Assert.Equal(isSigned, service.RequestsTo(OAuthServer.LogoutPath).Single().Headers.ContainsKey("Authorization"));
    }

    [Fact]
    public void Headers_travel_as_they_stand_those_of_the_body_too()
    {
        service.Troubles.Add("/", new(static (http, _) => http.Response.WriteAsync(http.Response.ContentType = "odd; Type")));
        var request = new WebRequest("DELETE", Me) { Headers = { ["if-match"] = "0x8D", ["content-md5"] = "abc=" } }.SetBody([1, 2]);

        game.Await(request.Send(CancellationToken.None));

        var seen = service.Requests.Single();
        Assert.Equal(("0x8D", "abc=", 2), (seen.Headers["If-Match"], seen.Headers["Content-MD5"], seen.Body.Length));
        Assert.Equal("odd; Type", request.ResponseHeaders["content-type"]);
    }

    [Fact]
    public void Each_subscription_sends_its_own_request_and_an_ended_one_hears_nothing()
    {
        List<float> progress = [];
        var headers = new Dictionary<string, string> { ["Authorization"] = $"Bearer {service.OAuth.AccessTokenFor("mia")}" };
        var me = ObservableWebRequest.Get(Me, headers, new Progress<float>(progress.Add));
        me.Subscribe(static _ => Assert.Fail("heard"), static _ => Assert.Fail("failed")).Dispose();

        Assert.Equal("""{"id":"mia","identifier":"Mia"}""", game.Await(me.ToTask(TestContext.Current.CancellationToken)));
        game.Step();
        Assert.Equal(1, progress[^1]);

        service.Troubles.Add("/api", Trouble.Status(404, "gone"));
        var failure = Assert.Throws<WebRequestErrorException>(() => game.Await(me.ToTask(TestContext.Current.CancellationToken)));
        Assert.Equal((true, HttpStatusCode.NotFound, "404 Not Found gone"), (failure.HasResponse, failure.StatusCode, failure.ToString()));
    }

    [Fact]
    public void A_server_that_is_only_slow_outlasts_no_limit_of_a_headless_game()
    {
        service.Troubles.Add("/", Trouble.Slow(TimeSpan.FromSeconds(1.2)));
        game.IsServerAnswering = static () => WebRequest.Underway > Trouble.Held;
        using var limit = TimeLimit.OnGameTime(5, TestContext.Current.CancellationToken);
        var request = new WebRequest("HEAD", service.Address + "/ping") { Timeout = 1 };

        game.Await(request.Send(limit.Token));

        Assert.Equal(WebResult.Success, request.Result);
    }

    [Fact]
    public void A_request_is_underway_until_its_answer_has_arrived()
    {
        var (home, arrival) = (SynchronizationContext.Current, new SlowArrival());
        SynchronizationContext.SetSynchronizationContext(arrival);
        var sent = new WebRequest("HEAD", service.Address + "/ping").Send(CancellationToken.None);
        SynchronizationContext.SetSynchronizationContext(home);

        game.Await(sent);

        Assert.Equal(1, arrival.Underway);
    }

    void RedirectOnce(string target) => service.Troubles.Add("/api", new((http, _) => Results.Redirect(target).ExecuteAsync(http)), times: 1);

    WebRequestException Fails(WebRequest request) => Assert.Throws<WebRequestException>(() => game.Await(request.Send(CancellationToken.None)));

    /// <summary>A busy machine may hold up the thread that brings an answer.</summary>
    sealed class SlowArrival : SynchronizationContext
    {
        public int Underway { get; private set; }

        public override void Post(SendOrPostCallback d, object? state)
        {
            Thread.Sleep(100);
            Underway = WebRequest.Underway;
            base.Post(d, state);
        }
    }
}
