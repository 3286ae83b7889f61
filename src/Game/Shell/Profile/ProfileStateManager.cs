using System.Text;
using Vexo.Persistence;
using Zumlo.Profiles;
using Zumlo.Profiles.Synchronization.State;
using Zumlo.Synchronization;

namespace Quillfen.Tallyvale;

/// <summary>Hands a profile's saved game to the cloud synchronisation as versions, and puts a version from there into its file.</summary>
public sealed partial class ProfileStateManager : IProfileStateManager
{
    static readonly UTF8Encoding utf8 = new(encoderShouldEmitUTF8Identifier: false, throwOnInvalidBytes: true);

    readonly IProfileSession profileSession;
    readonly IDataStorageManager dataStorageManager;
    readonly ISerializor<string> serializer;
    readonly List<IObserver<ICommit>> observers = [];
    Commit? commit;

    public ProfileStateManager(IProfileSession profileSession, IDataStorageManager dataStorageManager, ISerializor<string> serializer)
    {
        this.profileSession = profileSession;
        this.dataStorageManager = dataStorageManager;
        this.serializer = serializer;
        Initialize();
    }

    SafeFile SaveFile => new(StorageUtility.GetProfileSavePath(profileSession.Profile.Id));

    public bool HasProgress => ((Commit)GetState()).ClaimsProgress;

    /// <summary>From now on it hears of every write, once.</summary>
    public void Initialize()
    {
        Dispose();
        dataStorageManager.onDataModelPersisted += OnStateChanged;
        dataStorageManager.onWriteRefused += OnStateChanged;
        dataStorageManager.onFileReplaced += OnFileReplaced;
    }

    public void Dispose()
    {
        dataStorageManager.onDataModelPersisted -= OnStateChanged;
        dataStorageManager.onWriteRefused -= OnStateChanged;
        dataStorageManager.onFileReplaced -= OnFileReplaced;
    }

    /// <summary>The saved game. A profile that has never played has one too, without any progress.</summary>
    public ICommit GetState()
    {
        if (commit != null)
            return commit;
        if (dataStorageManager.GetRefused(profileSession.Profile.Id) is { } refused)
            return commit = Take(refused);
        var storage = new FileBaseDataStorage(new ObjectFileStorer(serializer, SaveFile.Path));
        try
        {
            if (SaveFile.Exists)
                storage.Load();
        }
        // Nothing of it can be read, and it was kept aside. The cloud may still have the game.
        catch (Exception e) when (e is not (IOException or UnauthorizedAccessException)) { }
        return commit = Take(storage);
    }

    public void SetState(ICommit? commit)
    {
        if (commit == null)
            Reset();
        else
            Restore(commit);
    }

    public void StoreOpenGame()
    {
        ScTreasure.Inst?.Save(false);
        dataStorageManager.PersistChanges();
    }

    public IDisposable Subscribe(IObserver<ICommit> observer)
    {
        if (!observers.Contains(observer))
            observers.Add(observer);
        return new Unsubscriber<ICommit>(observers, observer);
    }

    public void UpdateState(ICommit commit)
    {
        this.commit = new(commit);
        foreach (var observer in observers.ToArray())
            observer.OnNext(commit);
    }

    void Reset()
    {
        Log.Info($"===> Profile {profileSession.Profile} State reset");
        SaveFile.Delete();
        dataStorageManager.TellFileReplaced(profileSession.Profile.Id);
    }

    void Restore(ICommit restored)
    {
        if (profileSession.IsPlaying())
            throw new ProfileStateSynchronizationException(profileSession.Profile, "unable to restore commit during profile play session");
        var text = utf8.GetString(restored.Data ?? throw new InvalidDataException("This version has no data."));
        ExpectSavedGame(text, new(restored));
        SaveFile.Write(writer => writer.Write(text));
        dataStorageManager.SetEnabled(profileSession.Profile.Id, false); // a game that is still open would save its old self over the file
        dataStorageManager.TellFileReplaced(profileSession.Profile.Id);
        commit = new(restored);
        Log.Info($"===> A version of the profile {profileSession.Profile} state was restored from cloud");
    }

    // The good file must not make way for something that no game can be read from.
    void ExpectSavedGame(string text, Commit version)
    {
        var state = serializer.Deserialize<DataPersistenceObjectModel>(text) ?? throw new InvalidDataException("This version is empty.");
        var check = RecordCheck.Mend(state);
        if (check.LacksParts)
            throw new InvalidDataException($"This version is damaged: {check}");
        if (version.ClaimsProgress && !state.GetData().ContainsKey(ProfileStatusManager.StorageKey))
            throw new InvalidDataException("This version tells of progress, but holds no game.");
    }

    void OnStateChanged(string id, IFullDataStorage storage)
    {
        if (id != profileSession.Profile.Id)
            return;
        if (profileSession.IsPlaying())
            UpdateState(Take(storage));
        else
            commit = null; // or an older version would be compared, and could lose to one that is behind the file
    }

    // Also by another state manager of the same profile.
    void OnFileReplaced(string id)
    {
        if (id == profileSession.Profile.Id)
            commit = null;
    }

    static Commit Take(IFullDataStorage storage)
    {
        var state = new DataPersistenceObjectModel();
        foreach (var key in storage.GetAllKeys())
            state.GetData()[key] = storage.Get(key);
        return new(state);
    }

    /// <summary>Makes the state manager of each profile.</summary>
    public sealed class Factory(IProfileSessionManager profileSessionManager, IDataStorageManager dataStorageManager, ISerializor<string> serializer)
        : IFactory<IProfile, IProfileStateManager>
    {
        public IProfileStateManager Create(IProfile argument) =>
            new ProfileStateManager(profileSessionManager.GetOrCreate(argument), dataStorageManager, serializer);
    }
}
