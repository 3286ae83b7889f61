using System.Text;
using Vexo.Backend.OAuth;

namespace Zumlo.Family.Login;

public sealed class JWTHeader
{
    public string? kid, typ, alg;
}

public sealed class JWTPayload
{
    public string? sub, iss;
    public long exp, iat;
    public string? jti, sid;
}

/// <summary>Reads whom a token names. Its signature is the backend's to check: nothing is granted here.</summary>
public static class JWTTokenDecoder
{
    /// <exception cref="ArgumentException">It is no token.</exception>
    public static (JWTHeader Header, JWTPayload Payload) Decode(string token) => token.Split('.') is [var header, var payload, _]
        ? (Read<JWTHeader>(header), Read<JWTPayload>(payload))
        : throw new ArgumentException("Token must consist from 3 delimited by dot parts");

    /// <inheritdoc cref="Decode"/>
    public static string? ExtractUserIDFromToken(string token) => Decode(token).Payload.sub;

    static T Read<T>(string part) where T : new()
    {
        try
        {
            return OAuthAuthentication.ParseFromJson<T>(Encoding.UTF8.GetString(Base64Url.Decode(part))) ?? new();
        }
        catch (FormatException e)
        {
            throw new ArgumentException("Illegal base64url string!", e);
        }
    }
}
