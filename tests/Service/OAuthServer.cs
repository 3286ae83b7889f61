using System.Net;
using System.Security.Claims;
using System.Text.Json.Nodes;
using System.Xml.Linq;
using Microsoft.AspNetCore;
using Microsoft.AspNetCore.Authentication;
using Microsoft.AspNetCore.DataProtection.KeyManagement;
using Microsoft.AspNetCore.DataProtection.Repositories;
using Microsoft.EntityFrameworkCore;
using OpenIddict.Abstractions;
using OpenIddict.Server;
using OpenIddict.Server.AspNetCore;
using OpenIddict.Validation.AspNetCore;
using static OpenIddict.Abstractions.OpenIddictConstants;
using static OpenIddict.Server.OpenIddictServerEvents;

namespace Quillfen.Tallyvale.Tests.Service;

/// <summary>A standard sign-in service that others wrote. Ours is only the page on which one picks who to be.</summary>
public sealed class OAuthServer : Routes
{
    public const string ClientId = "tallyvale";
    public const string AuthorizePath = "/connect/authorize", TokenPath = "/connect/token", RevokePath = "/connect/revoke", LogoutPath = "/connect/logout";

    /// <summary>Pick this in place of a person to refuse the sign-in.</summary>
    public const string Nobody = "nobody";

    const string Scheme = OpenIddictServerAspNetCoreDefaults.AuthenticationScheme, RememberedPerson = "person";

    // Any port passes for a native client on the loopback address.
    const string Redirect = "http://127.0.0.1";

    static readonly HttpClient browser = new(new SocketsHttpHandler { UseProxy = false });

    public string AuthorizationEndpoint => Service.Address + AuthorizePath;
    public string TokenEndpoint => Service.Address + TokenPath;
    public string RevokeEndpoint => Service.Address + RevokePath;
    public string LogoutEndpoint => Service.Address + LogoutPath;

    public override IEnumerable<(string, string)> Addresses =>
    [
        ("authorizationEndpoint", AuthorizationEndpoint), ("tokenEndpoint", TokenEndpoint), ("revokeTokenEndpoint", RevokeEndpoint),
        ("sessionDestructionEndpoint", LogoutEndpoint), ("clientId", ClientId), ("redirectUri", $"{Redirect}:ANY-PORT"),
    ];

    /// <summary>A redirect address on which nobody else will listen.</summary>
    public static string OwnRedirectUri() => $"{Redirect}:{Ports.Reserve()}";

    /// <summary>The user whose valid access token a request carries.</summary>
    public static async Task<string?> UserOf(HttpContext http) =>
        (await http.AuthenticateAsync(OpenIddictValidationAspNetCoreDefaults.AuthenticationScheme)).Principal?.GetClaim(Claims.Subject);

    /// <summary>Plays the browser: picks a person on the page that the game opened, and follows the redirect. Answers with the last page.</summary>
    public static Task<HttpResponseMessage> Pick(string openedPage, string personId) => Open($"{openedPage}&person={personId}");

    /// <summary>In the one browser of all tests, which remembers who has signed in.</summary>
    public static Task<HttpResponseMessage> Open(string page) => Task.Run(() => browser.GetAsync(page));

    /// <summary>Signs in without a game, and answers with the token endpoint's JSON.</summary>
    public JsonNode TokenFor(string personId) => Task.Run(async () =>
    {
        const string verifier = "a-verifier-of-forty-three-characters-length";
        using var client = new HttpClient(new SocketsHttpHandler { UseProxy = false, AllowAutoRedirect = false });
        using var redirect = await client.GetAsync(
            $"{AuthorizationEndpoint}?response_type=code&client_id={ClientId}&redirect_uri={Redirect}&code_challenge={verifier}&code_challenge_method=plain&person={personId}");
        using var form = new FormUrlEncodedContent(new Dictionary<string, string>
        {
            ["grant_type"] = "authorization_code",
            ["client_id"] = ClientId,
            ["redirect_uri"] = Redirect,
            ["code"] = System.Web.HttpUtility.ParseQueryString(redirect.Headers.Location!.Query)["code"]!,
            ["code_verifier"] = verifier,
        });
        using var answer = await client.PostAsync(TokenEndpoint, form);
        return JsonNode.Parse(await answer.EnsureSuccessStatusCode().Content.ReadAsStringAsync())!;
    }).GetAwaiter().GetResult();

    public string AccessTokenFor(string personId) => (string)TokenFor(personId)["access_token"]!;

    /// <summary>Ends every session of a person, as an administrator would.</summary>
    public void RevokeAll(string personId) => Revoke(tokens => tokens.RevokeBySubjectAsync(personId));

    /// <summary>An hour has passed: whoever is signed in needs a new access token.</summary>
    public void ExpireAccessTokens() => Revoke(static tokens => tokens.RevokeAsync(null, null, null, TokenTypeIdentifiers.AccessToken));

    void Revoke(Func<IOpenIddictTokenManager, ValueTask<long>> revoke) => Task.Run(async () =>
    {
        using var scope = Service.App.Services.CreateScope();
        await revoke(scope.ServiceProvider.GetRequiredService<IOpenIddictTokenManager>());
    }).GetAwaiter().GetResult();

    public override void AddServices(IServiceCollection services)
    {
        services.Configure<KeyManagementOptions>(static keys => keys.XmlRepository = new NoKeyFiles());
        services.AddDbContext<DbContext>(static options => options.UseInMemoryDatabase("sign-ins").UseOpenIddict());
        services.AddOpenIddict()
            .AddCore(static core => core.UseEntityFrameworkCore().UseDbContext<DbContext>().DisableBulkOperations())
            .AddServer(Configure)
            .AddValidation(static validation =>
            {
                validation.UseLocalServer();
                validation.EnableTokenEntryValidation(); // after the line above, which would switch it off
                validation.UseAspNetCore();
            });
    }

    public override void Map(WebApplication app)
    {
        app.MapGet(AuthorizePath, Authorize);
        app.MapGet(LogoutPath, static (HttpContext http) =>
        {
            http.Response.Cookies.Delete(RememberedPerson);
            return Page("You are signed out", []);
        });
    }

    public override async Task Start()
    {
        using var scope = Service.App.Services.CreateScope();
        await scope.ServiceProvider.GetRequiredService<IOpenIddictApplicationManager>().CreateAsync(new OpenIddictApplicationDescriptor
        {
            ClientId = ClientId,
            ClientType = ClientTypes.Public,
            ApplicationType = ApplicationTypes.Native,
            RedirectUris = { new(Redirect) },
        });
    }

    void Configure(OpenIddictServerBuilder server)
    {
        server.SetAuthorizationEndpointUris(AuthorizePath).SetTokenEndpointUris(TokenPath).SetRevocationEndpointUris(RevokePath);
        server.AllowAuthorizationCodeFlow().AllowRefreshTokenFlow().AllowTokenExchangeFlow();
        server.AddEphemeralEncryptionKey().AddEphemeralSigningKey().DisableAccessTokenEncryption();
        server.AcceptAnonymousClients(); // a revoke names no client
        server.DisableScopeValidation().IgnoreScopePermissions().IgnoreEndpointPermissions().IgnoreGrantTypePermissions().IgnoreResponseTypePermissions();
        server.UseAspNetCore().EnableAuthorizationEndpointPassthrough().DisableTransportSecurityRequirement();

        // The game never asks for the scope that would grant a refresh token.
        server.AddEventHandler<ProcessSignInContext>(static handler => handler
            .SetOrder(OpenIddictServerHandlers.EvaluateGeneratedTokens.Descriptor.Order + 1)
            .UseInlineHandler(static context =>
            {
                if (context.EndpointType == OpenIddictServerEndpointType.Token)
                    context.GenerateRefreshToken = context.IncludeRefreshToken = true;
                return default;
            }));
        server.AddEventHandler<ApplyAuthorizationResponseContext>(handler => handler.SetOrder(int.MinValue).UseInlineHandler(context => Note(context.Response)));
        server.AddEventHandler<ApplyTokenResponseContext>(handler => handler.SetOrder(int.MinValue).UseInlineHandler(context => Note(context.Response)));
    }

    ValueTask Note(OpenIddictResponse response)
    {
        foreach (var secret in new[] { response.Code, response.AccessToken, response.RefreshToken, response.IdToken }.OfType<string>())
            Service.Secrets.Add(secret);
        return default;
    }

    IResult Authorize(HttpContext http, string? person, string? user_type, string? prompt)
    {
        // A browser stays signed in until the logout, and is asked again only where the client wants it.
        person ??= prompt == "login" ? null : http.Request.Cookies[RememberedPerson];
        if (person == null)
        {
            var offered = Service.School.People.Values.Where(static one => !FamilyBackend.IsAnonymous(one))
                .Where(one => user_type == null || one.Role == Role.Student == (user_type == "profile")).OrderBy(static one => one.Id);
            return Page("Who are you?", [.. offered.Select(one => Link(one.Id, $"{one.Name} ({one.Role})")), Link(Nobody, "Do not sign in")]);
        }
        if (!Service.School.People.TryGetValue(person, out var picked))
            return Results.Forbid(authenticationSchemes: [Scheme]);
        http.Response.Cookies.Append(RememberedPerson, person);

        var identity = new ClaimsIdentity(Scheme).SetClaim(Claims.Subject, picked.Id).SetClaim(Claims.Name, picked.Name).SetClaim(Claims.Email, picked.Email);
        identity.SetScopes(http.GetOpenIddictServerRequest()!.GetScopes()).SetDestinations(static _ => [Destinations.AccessToken, Destinations.IdentityToken]);
        return Results.SignIn(new(identity), authenticationScheme: Scheme);

        string Link(string id, string text) => $"<a href=\"{WebUtility.HtmlEncode($"{http.Request.QueryString}&person={id}")}\">{WebUtility.HtmlEncode(text)}</a>";
    }

    static IResult Page(string title, string[] lines) =>
        Results.Text($"<!doctype html><title>{title}</title><h1>{title}</h1><p>{string.Join("<p>", lines)}", "text/html; charset=utf-8");

    /// <summary>Or the web server would leave a key in the user's home folder.</summary>
    sealed class NoKeyFiles : IXmlRepository
    {
        readonly List<XElement> keys = [];

        public IReadOnlyCollection<XElement> GetAllElements() => keys;
        public void StoreElement(XElement element, string friendlyName) => keys.Add(element);
    }
}
