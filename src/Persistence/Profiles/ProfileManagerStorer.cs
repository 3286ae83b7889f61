using Vexo.Persistence;

namespace Zumlo.Profiles;

/// <summary>Reads the list of players from a storage once, and puts it back there after every change.</summary>
public class ProfileManagerStorer(
    IStateable<ProfileManagerState> stateable,
    IObservable<ProfileManagerState> observable,
    IFullDataStorage storage,
    ProfileManagerStorer.Settings? settings = null) : IObserver<ProfileManagerState>, IDisposable
{
    public sealed class Settings
    {
        public string storageKey = ProfileManagerStorer.storageKey;
    }

    public const string storageKey = "profileManagerState";

    IDisposable? subscription;

    public string StorageKey => settings?.storageKey ?? storageKey;

    public void Initialize()
    {
        Load();
        subscription = observable.Subscribe(this);
    }

    public void Load() => stateable.SetState(storage.GetOrCreateSafe<ProfileManagerState>(StorageKey));

    public void OnNext(ProfileManagerState value) => storage.Set(StorageKey, value);
    public void OnError(Exception error) => throw new NotImplementedException("A list of players never fails.");
    public void OnCompleted() => throw new NotImplementedException("A list of players never ends.");

    public void Dispose() => subscription?.Dispose();
}
