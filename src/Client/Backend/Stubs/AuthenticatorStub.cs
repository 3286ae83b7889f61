using Newtonsoft.Json;
using Vexo.Backend.Authenticator;

namespace Vexo.Backend.UserBackend.Stubs;

public interface IAuthenticatorStub : IAuthenticator
{
    string? AuthToken { get; }
}

/// <summary>A signer that needs no sign-in.</summary>
public sealed class AuthenticatorStub(bool canAuthenticate) : IAuthenticatorStub
{
    bool canAuthenticate = canAuthenticate;

    public AuthenticatorStub() : this(true) { }

    public bool CanAuthenticate { get => canAuthenticate; set => canAuthenticate = value; }

    [JsonIgnore]
    public string? AuthToken { get; set; }

    public void AuthenticateRequestHeaders(IDictionary<string, string> headers)
    {
        if (!string.IsNullOrEmpty(AuthToken))
            headers.Add("Authorization", $"Bearer {AuthToken}");
    }
}
