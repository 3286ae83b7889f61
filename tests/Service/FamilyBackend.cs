/*
 * Keeps families in memory and answers the apps' requests about them. Nearly every route goes
 * through As, which finds the caller by access token and answers 401 if there is none and 403 if
 * the data are another's; WithChild adds a 404 for an unknown child. Changes to a family go
 * through Change, which swaps one immutable list for another, except that a migration takes the
 * old list out whole. Events, reviews and reports are only queued, for tests to read. An anonymous
 * account is made by registering a person and fetching a code for it from the sign-in service.
 */
using System.Collections.Concurrent;
using System.Collections.Immutable;
using System.Text.Json.Nodes;
using System.Text.RegularExpressions;
using System.Web;

namespace Quillfen.Tallyvale.Tests.Service;

/// <summary>The backend of families: accounts, anonymous ones too, their children, and what the apps tell of them.</summary>
public sealed partial class FamilyBackend : Routes
{
    public const string Users = "/rest/users", Authenticate = "/rest/authenticate", EventsPath = "/rest/events", ReviewPath = "/review";
    public const string AnonymousPrefix = "stub_user_";

    public sealed record Child(string Id, string Nickname);

    sealed record Naming(string Nickname);

    /// <summary>
    /// Does not follow redirects, because CreateAnonymous reads the code from the redirect itself.
    /// </summary>
    static readonly HttpClient browser = new(new SocketsHttpHandler { UseProxy = false, AllowAutoRedirect = false });

    /// <summary>
    /// From user id to family. The lists are immutable, so a reader keeps a consistent snapshot
    /// while another request changes the family.
    /// </summary>
    readonly ConcurrentDictionary<string, ImmutableList<Child>> children = new();

    public ConcurrentQueue<(string User, JsonNode Event)> Events { get; } = new();

    /// <summary>The fields of each feedback form.</summary>
    public ConcurrentQueue<Dictionary<string, string>> Reviews { get; } = new();

    public ConcurrentQueue<(string Child, string App, JsonNode Report)> Reports { get; } = new();

    public override IEnumerable<(string, string)> Addresses => [("userDataEndPoint", Service.Address + Users)];

    /// <summary>
    /// A user without an entry has an empty family, and asking does not create one.
    /// </summary>
    public ImmutableList<Child> ChildrenOf(string userId) => children.GetValueOrDefault(userId, []);

    public Child AddChild(string userId, string nickname)
    {
        var child = new Child(Guid.NewGuid().ToString(), nickname);
        Change(userId, family => family.Add(child));
        return child;
    }

    /// <summary>
    /// Anonymous accounts are not among these: they live in Service.School.People.
    /// </summary>
    public override void Reset()
    {
        children.Clear();
        Events.Clear();
        Reviews.Clear();
        Reports.Clear();
    }

    public override void Map(WebApplication app)
    {
        // Without the cast the lambda would bind as a RequestDelegate, since it takes just an
        // HttpContext and returns a Task, and its result would never be written.
        app.MapGet(Authenticate, (Func<HttpContext, Task<IResult>>)(http => As(http, null, user => Results.Json(new { user = Describe(user) }))));
        app.MapGet(Users + "/{id}/data", (HttpContext http, string id) => As(http, id, user => Results.Json(new { user = Describe(user) })));

        var family = app.MapGroup(Users + "/{id}/family");
        family.MapGet("", (HttpContext http, string id) => As(http, id, _ => Results.Json(new { profiles = ChildrenOf(id) })));
        family.MapPost("", (HttpContext http, string id, Naming naming) => As(http, id, _ => Results.Json(AddChild(id, naming.Nickname))));
        family.MapGet("/{childId}", (HttpContext http, string id, string childId) => WithChild(http, id, childId, static child => child));
        family.MapPut("/{childId}", (HttpContext http, string id, string childId, Naming naming) => WithChild(http, id, childId, child =>
        {
            // Replace finds the child by the record's value and throws if it has meanwhile changed
            // or gone; Remove, further down, would leave the list as it is.
            Change(id, all => all.Replace(child, child with { Nickname = naming.Nickname }));
            return child with { Nickname = naming.Nickname };
        }));
        family.MapDelete("/{childId}", (HttpContext http, string id, string childId) => WithChild(http, id, childId, child =>
        {
            Change(id, all => all.Remove(child));
            return child;
        }));
        family.MapPost("/{childId}/report/{appId}", (HttpContext http, string id, string childId, string appId, JsonNode report) => WithChild(http, id, childId, _ =>
        {
            Reports.Enqueue((childId, appId, report));
            return new { lastUpdated = DateTimeOffset.UtcNow.ToUnixTimeMilliseconds() };
        }));

        app.MapPost(Users + "/stub", CreateAnonymous);
        // The caller must be the account that is left; destUserId is not in the route and so comes
        // from the query.
        app.MapPost(Users + "/stub/{id}/migrate", (HttpContext http, string id, string destUserId) => As(http, id, _ =>
        {
            // Taking the children out first means that a repeated call moves nothing and still
            // answers 204. If the old account has x and the new one y, the new one ends with y, x.
            if (children.TryRemove(id, out var moved))
                Change(destUserId, all => all.AddRange(moved));
            return Results.NoContent();
        }));

        // The event is filed under the caller found by the token, whatever its body says.
        app.MapPost(EventsPath, (HttpContext http, JsonNode told) => As(http, null, user =>
        {
            Events.Enqueue((user.Id, told));
            return Results.NoContent();
        }));
        // Needs no sign-in, unlike the routes above that go through As.
        app.MapPost(ReviewPath, async (HttpRequest request) =>
        {
            Reviews.Enqueue((await request.ReadFormAsync()).ToDictionary(static field => field.Key, static field => field.Value.ToString()));
            return Results.Text("ok");
        });
        app.MapGet("/account/delete", static () => Results.Text("<!doctype html><h1>Delete your account</h1>", "text/html"));
    }

    /// <summary>
    /// An anonymous user's username is the generated name, anyone else's is the id.
    /// </summary>
    static object Describe(Person user) =>
        new { uuid = user.Id, name = user.Name, username = IsAnonymous(user) ? user.Name : user.Id, email = user.Email, countryCode = "NO", primaryUsage = "social" };

    /// <summary>
    /// Also used by the sign-in page, which leaves these accounts out of its list.
    /// </summary>
    internal static bool IsAnonymous(Person user) => user.Name.StartsWith(AnonymousPrefix, StringComparison.Ordinal);

    /// <summary>
    /// The error code follows from the status: 404 gives 1404.
    /// </summary>
    static IResult Failure(int status, string error) => Results.Json(new { error, errorCode = 1000 + status, errorId = Guid.NewGuid() }, statusCode: status);

    /// <summary>
    /// Matches text with single quotes, a password of exactly 12 characters and this order of keys.
    /// That is not valid JSON, so the body is read as plain text.
    /// </summary>
    [GeneratedRegex("^{'password':'[^']{12}','primary_usage':'social','primary_usage_type':'FAMILY'}$")]
    private static partial Regex NewAccount();

    /// <summary>
    /// A user without a family starts from an empty list. Under contention AddOrUpdate may call the
    /// function more than once, so change must only compute a new list and have no side effects.
    /// </summary>
    void Change(string userId, Func<ImmutableList<Child>, ImmutableList<Child>> change) => children.AddOrUpdate(userId, _ => change([]), (_, family) => change(family));

    /// <param name="owner">Whose data are asked for; null: the caller's own.</param>
    async Task<IResult> As(HttpContext http, string? owner, Func<Person, IResult> answer) =>
        await OAuthServer.UserOf(http) is not { } caller || !Service.School.People.TryGetValue(caller, out var user) ? Failure(401, "NOT_AUTHENTICATED")
        : owner != null && owner != caller ? Failure(403, "NOT_YOURS")
        : answer(user);

    /// <summary>
    /// The caller is checked before the child, so another user's family gives 403 whether or not
    /// the child exists.
    /// </summary>
    Task<IResult> WithChild(HttpContext http, string id, string childId, Func<Child, object> answer) =>
        As(http, id, _ => ChildrenOf(id).Find(child => child.Id == childId) is { } child ? Results.Json(answer(child)) : Failure(404, "NO_SUCH_CHILD"));

    // The code comes from the real sign-in service, which is asked as a browser would ask it.
    async Task<IResult> CreateAnonymous(HttpRequest request)
    {
        using var body = new StreamReader(request.Body);
        if (!NewAccount().IsMatch(await body.ReadToEndAsync()))
            return Failure(400, "BAD_ACCOUNT");
        var id = Guid.NewGuid().ToString();
        // Must come before the request below, because the sign-in service refuses a person it
        // cannot find here.
        Service.School.People[id] = new(id, Role.Parent, AnonymousPrefix + id[..8]);
        // The app's own query is passed on with the person added, so the service signs in at once
        // instead of showing its page.
        using var redirect = await browser.GetAsync($"{Service.OAuth.AuthorizationEndpoint}{request.QueryString}&person={id}");
        // What goes out as access_token is the authorization code from the redirect. No redirect,
        // or one without a code, gives 400.
        return HttpUtility.ParseQueryString(redirect.Headers.Location?.Query ?? "")["code"] is { } code ? Results.Json(new { access_token = code }) : Failure(400, "BAD_CLIENT");
    }
}
