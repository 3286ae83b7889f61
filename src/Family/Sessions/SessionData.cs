using Newtonsoft.Json;
using Newtonsoft.Json.Linq;
using Vexo.Backend.OAuth;
using Vexo.Persistence;

namespace Zumlo.Family;

/// <summary>Who is signed in, with which token and on which backend, as it is stored.</summary>
public sealed class SessionData
{
    /// <summary>The session is confirmed: the game may begin without a network.</summary>
    public bool hadAccessToGameLastTimeOnline;

    /// <summary>Stands for the user while there is none.</summary>
    public string? defaultUserId;

    public AuthorizationToken? token;

    // Apart from the token, since a renewed one comes without them.
    public string? deviceSecret, idToken;

    /// <summary>Another one than the settings name has the family's data wiped: a record without any is damaged.</summary>
    [JsonRequired]
    public BackendEnvironment backendEnvironment;

    /// <summary>How many starts have reached the game or the hub.</summary>
    public int sessionCount;

    public UserData? userData;

    public string? userId => userData?.user?.uuid;
    public bool IsStubUser => userData?.user?.IsStub ?? false;

    public void GenerateDefaultUserId() => defaultUserId = $"auto_{Guid.NewGuid()}";

    /// <summary>Safe for the log: without what could sign somebody in.</summary>
    public override string ToString()
    {
        var record = JObject.Parse(new EngineJsonSerializor().Serialize(this));
        foreach (var secret in (string[])[nameof(token), nameof(deviceSecret), nameof(idToken)])
            if (record[secret] is { Type: not JTokenType.Null })
                record[secret] = "(present)";
        return record.ToString();
    }
}
