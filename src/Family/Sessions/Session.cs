using Newtonsoft.Json;
using Vexo.Backend.OAuth;
using Vexo.Persistence;
using Zumlo.Family.Synchronization;

namespace Zumlo.Family;

/// <summary>Tells whose family this is, and when that changes.</summary>
public interface IUserIdProvider
{
    event Action<string?>? OnUserIdModified;

    string? GetUserId();
}

/// <summary>Keeps the session's record in the family's storage.</summary>
public sealed class Session : IUserIdProvider, IAuthorizationTokenProvider
{
    public const string StorageKey = "Session";

    readonly EngineJsonSerializor json = new();

    public Session(IDataStorage storage)
    {
        Storage = storage;
        Load();
    }

    public event Action<string?>? OnUserIdModified;

    public IDataStorage Storage { get; }
    public SessionData Data { get; private set; } = new();

    /// <summary>A record was stored, but none could be read from it.</summary>
    public bool WasDamaged { get; private set; }

    public AuthorizationToken? AuthorizationToken => Data.token;
    public string? DeviceSecret => Data.deviceSecret;
    public string? IdToken => Data.idToken;

    public void Initialize() => Load();

    public void Load()
    {
        // A record that only the list of keys knows of is damaged: this is no first start.
        if (!Storage.HasKey(StorageKey) && !Storage.GetAllKeys().Contains(StorageKey))
            return;
        var stored = Stored();
        WasDamaged = stored == null;
        if (WasDamaged)
            Log.Warning("The stored session cannot be read. Nobody is signed in.");
        Data = stored ?? new();
        OnUserIdModified?.Invoke(Data.userId);
    }

    public void Save()
    {
        if (Stored() is not { } stored || stored.userId != Data.userId)
            OnUserIdModified?.Invoke(GetUserId());
        Storage.SetString(StorageKey, json.Serialize(Data));
    }

    public string? GetUserId() => string.IsNullOrEmpty(Data.userId) ? Data.defaultUserId : Data.userId;

    /// <summary>Empties the record and the whole storage around it.</summary>
    public void Delete()
    {
        Data = new();
        Storage.DeleteAll();
        Storage.LeaveNoTrace();
        OnUserIdModified?.Invoke(Data.userId);
    }

    public override string ToString() => Data.ToString();

    SessionData? Stored()
    {
        try
        {
            return Storage.GetString(StorageKey, null) is { } text && json.Deserialize<SessionData>(text) is { } record && Enum.IsDefined(record.backendEnvironment)
                ? record
                : null;
        }
        catch (JsonException)
        {
            return null; // its message may quote a token
        }
    }
}
