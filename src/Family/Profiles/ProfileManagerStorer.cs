using Newtonsoft.Json;
using Vexo.Persistence;

namespace ZumloFamily.Profiles;

/// <summary>Reads the list of children from the family's storage once, and writes it there after every change.</summary>
public sealed class ProfileManagerStorer(string storageKey, IStateable<ProfileManagerState> stateable, IObservable<ProfileManagerState> observable, IDataStorage storage)
    : IObserver<ProfileManagerState>, IDisposable
{
    static readonly EngineJsonSerializor json = new();

    IDisposable? subscription;

    /// <summary>Null without a list. A damaged one is put aside under another key, and its twin takes its place.</summary>
    public static ProfileManagerState? Read(IDataStorage storage, string key)
    {
        if ((storage.GetString(key, null) ?? storage.GetString(TwinOf(key), null)) is not { } text)
            return null;
        var (list, isWhole) = Parse(text);
        if (isWhole)
            return list;
        var (twin, isTwinWhole) = Parse(storage.GetString(TwinOf(key), null) ?? "");
        if (list != null && !isTwinWhole) // another release wrote both
            return list;

        Log.Warning($"The list of profiles cannot be read. It is kept as \"{key}.damaged\".");
        storage.SetString($"{key}.damaged", text);
        if (isTwinWhole)
            Save(storage, key, twin!);
        else
            storage.DeleteKey(key);
        return twin;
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
    public void Save(ProfileManagerState state) => Save(storage, storageKey, state);

    public void OnNext(ProfileManagerState value) => Save(value);
    public void OnError(Exception error) => throw new NotSupportedException("A list of children never fails.");
    public void OnCompleted() => throw new NotSupportedException("A list of children never ends.");

    public void Dispose() => subscription?.Dispose();

    // One spoilt letter must not cost a family its children. The file's own copy would not do: it is written anew before the list is read.
    static void Save(IDataStorage storage, string key, ProfileManagerState state)
    {
        var text = json.Serialize(state);
        storage.SetString(key, text);
        storage.SetString(TwinOf(key), text);
    }

    static string TwinOf(string key) => $"{key}.twin";

    /// <summary>The list if it makes sense, and whether all of the text was understood.</summary>
    static (ProfileManagerState? List, bool IsWhole) Parse(string text)
    {
        try
        {
            return json.Deserialize<ProfileManagerState>(text) is { profiles: not null, current: not null } list
                && list.profiles.TrueForAll(static profile => profile is { Id.Length: > 0, Nickname: not null })
                ? (list, json.Serialize(list) == text)
                : default;
        }
        catch (JsonException)
        {
            return default;
        }
    }
}
