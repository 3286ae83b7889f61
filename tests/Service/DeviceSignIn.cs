/*
 * Hooks three handlers into the token endpoint, which pass a secret from one app's sign-in to
 * another's. GiveSecret adds a new secret to the answer of a browser sign-in and remembers its
 * user in owners. When a later request brings that secret, TakeSecret looks up the user and leaves
 * the name in the transaction, where Exchange compares it with the user of the subject token.
 */
using System.Collections.Concurrent;
using System.Security.Claims;
using System.Security.Cryptography;
using Microsoft.IdentityModel.JsonWebTokens;
using OpenIddict.Abstractions;
using OpenIddict.Server;
using static OpenIddict.Abstractions.OpenIddictConstants;
using static OpenIddict.Server.OpenIddictServerEvents;

namespace Quillfen.Tallyvale.Tests.Service;

/// <summary>Teaches the sign-in service to give a device a secret, with which a sister app on it gets a token without a browser.</summary>
public sealed class DeviceSignIn : Routes
{
    const string SecretType = "urn:x-oath:params:oauth:token-type:device-secret", Owner = "owner of the device secret";

    /// <summary>
    /// From secret to the subject of the ID token it was issued with.
    /// </summary>
    readonly ConcurrentDictionary<string, string> owners = new();

    /// <summary>Makes every secret worthless.</summary>
    public override void Reset() => owners.Clear();

    public override void Map(WebApplication app) { }

    public override void AddServices(IServiceCollection services) => services.AddOpenIddict().AddServer(server =>
    {
        server.DisableAudienceValidation().IgnoreAudiencePermissions();
        // Last among the extracting handlers, when the request has been read, but still ahead of
        // the library's validation.
        server.AddEventHandler<ExtractTokenRequestContext>(handler => handler.SetOrder(int.MaxValue).UseInlineHandler(TakeSecret));
        server.AddEventHandler<HandleTokenRequestContext>(static handler => handler.SetOrder(int.MaxValue).UseInlineHandler(Exchange));
        server.AddEventHandler<ApplyTokenResponseContext>(handler => handler.SetOrder(int.MinValue).UseInlineHandler(GiveSecret));
    });

    // The library knows only its own tokens as actors.
    ValueTask TakeSecret(ExtractTokenRequestContext context)
    {
        if (context.Request is { ActorTokenType: SecretType } request)
        {
            // An unknown secret leaves null here, which Exchange then rejects. The lookup must
            // precede the next line, which erases the token.
            context.Transaction.Properties[Owner] = owners.GetValueOrDefault(request.ActorToken ?? "");
            request.ActorToken = request.ActorTokenType = null;
        }
        return default;
    }

    static ValueTask Exchange(HandleTokenRequestContext context)
    {
        if (!context.Request.IsTokenExchangeGrantType())
            return default;
        // A secret issued to a passes with a subject token of a; with one of b it is refused as an
        // invalid grant.
        if (context.Transaction.Properties.GetValueOrDefault(Owner) is string owner && owner == context.SubjectTokenPrincipal?.GetClaim(Claims.Subject))
            context.SignIn(new(new ClaimsIdentity("device").SetClaim(Claims.Subject, owner)));
        else
            context.Reject(Errors.InvalidGrant, "The device secret is not this user's.");
        return default;
    }

    ValueTask GiveSecret(ApplyTokenResponseContext context)
    {
        // Only a code exchange that yields an ID token earns a secret; refreshes and exchanges do
        // not.
        if (context.Response.IdToken is { } idToken && context.Request?.IsAuthorizationCodeGrantType() == true)
        {
            // 40 hexadecimal digits are 20 random bytes.
            var secret = RandomNumberGenerator.GetHexString(40);
            owners[secret] = new JsonWebToken(idToken).Subject;
            Service.Secrets.Add(secret);
            context.Response["device_secret"] = secret;
        }
        return default;
    }
}
