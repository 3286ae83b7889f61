/*
 * Answers the family's requests with fixed data, for running without a network. The account and
 * login answers pass through SimulateNetwork, which delays them or, if the constructor was told
 * so, fails them. Subtitles and report uploads skip it: they succeed at once under either setting.
 */
using System.Reactive.Threading.Tasks;
using Vexo.Backend.OAuth;
using Vexo.Net;

namespace Zumlo.Family;

/// <summary>A backend without a server: everybody is the same made-up parent.</summary>
public sealed class ZumloFamilyServiceStub(bool shouldHaveInternalError = false, int requestLatencySeconds = 0) : IZumloFamilyService
{
    public IObservable<string?> GetEmail() => SimulateNetwork<string?>("family@home.example");

    /// <summary>
    /// The uuid repeats the id asked for, and the username lacks the stub prefix, so IsStub is
    /// false for this user.
    /// </summary>
    public IObservable<UserData?> GetUserData(string userId) =>
        SimulateNetwork<UserData?>(new() { user = new() { username = "JohnDoe", uuid = userId, countryCode = "US", primaryUsage = "social" } });

    public IObservable<string> LoadSubtitles(string manifestUrl, string languageCode) =>
        Observable.Return("00:00.000 --> 00:03.500\nexample subtitle line 1\n\n00:03.500 --> 00:06.500\nexample subtitle line 2\n");

    public IObservable<AuthorizationToken> SharedLoginTokenExchange(string idToken, string deviceSecret, string clientId) =>
        SimulateNetwork(LoginAccessControllerStub.FakeToken());

    public Task<AuthorizationToken> CreateStubUser(CancellationToken cancellationToken = default) =>
        SimulateNetwork(LoginAccessControllerStub.FakeToken()).ToTask(cancellationToken);

    /// <summary>
    /// Throws at the call itself, not through the returned task.
    /// </summary>
    public Task MigrateStubUser(string sourceUserId, string sourceUserToken, string destinationUserId, CancellationToken cancellationToken = default) =>
        throw new NotImplementedException("Without a server there is only one account.");

    public IObservable<string> UploadAppReport(string userId, string profileId, string reportJson) => Observable.Return("{\n\"lastUpdated\": 1650888243953\n}");

    public void Dispose() { }

    /// <summary>
    /// A failure comes without the delay. Its status 500 does not count as a refusal in Failures,
    /// unlike 400 or 401. A success arrives on the world's scheduler even with a latency of zero,
    /// so callers cannot count on having it when Subscribe returns.
    /// </summary>
    IObservable<T> SimulateNetwork<T>(T answer) => shouldHaveInternalError
        ? Observable.Throw<T>(new WebRequestErrorException("Internal server error", false, null, HttpStatusCode.InternalServerError, null, "GET"))
        : Observable.Timer(TimeSpan.FromSeconds(requestLatencySeconds), World.Current.Scheduler).Select(_ => answer);
}
