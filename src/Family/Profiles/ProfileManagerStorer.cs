using Newtonsoft.Json;
using Vexo.Persistence;

namespace ZumloFamily.Profiles;

/// <summary>Reads the list of children from the family's storage once, and writes it there after every change.</summary>
public sealed class ProfileManagerStorer(string storageKey, IStateable<ProfileManagerState> stateable, IObservable<ProfileManagerState> observable, IDataStorage storage)
    : IObserver<ProfileManagerState>, IDisposable
{
    static readonly EngineJsonSerializor json = new();

    IDisposable? subscription;

    /// <summary>Null without a list. One that cannot be read is put aside under another key.</summary>
    public static ProfileManagerState? Read(IDataStorage storage, string key)
    {
        if (storage.GetString(key, null) is not { } text)
            return null;
        try
        {
            if (json.Deserialize<ProfileManagerState>(text) is { profiles: not null, current: not null } state
                && state.profiles.TrueForAll(static profile => profile is { Id.Length: > 0, Nickname: not null }))
                return state;
        }
        catch (JsonException) { } // as damaged as one with parts missing
        Log.Warning($"The list of profiles cannot be read. It is kept as \"{key}.damaged\".");
        storage.SetString($"{key}.damaged", text);
        storage.DeleteKey(key);
        return null;
    }

    public void Initialize()
    {
        Load();
        subscription = observable.Subscribe(this);
    }

    public void Load()
    {
        if (Read(storage, storageKey) is { } state)
            stateable.SetState(state);
    }

    public void Save() => Save(stateable.GetState());
    public void Save(ProfileManagerState state) => storage.SetString(storageKey, json.Serialize(state));

    public void OnNext(ProfileManagerState value) => Save(value);
    public void OnError(Exception error) => throw new NotSupportedException("A list of children never fails.");
    public void OnCompleted() => throw new NotSupportedException("A list of children never ends.");

    public void Dispose() => subscription?.Dispose();
}
