using System.Globalization;
using System.Reactive.Disposables;
using Quillfen.SceneFieldUtility;

namespace Vexo.Persistence;

/// <summary>
/// Owns the storages that lie in files: reads each when it is registered, and writes what has changed
/// whenever the child might not come back.
/// </summary>
public sealed class DataStorageManager(DataStorageManager.Settings settings, IEnumerable<IFullDataStorage> storages, World world)
    : IDataStorageManager, IInitializable, ITickable, IDisposable
{
    /// <summary>Seconds from one try to the next while the disk refuses.</summary>
    const float TryingPause = 30;

    /// <summary>The same when the window has gone, and for how long. A virus scanner soon lets go of a file.</summary>
    static readonly TimeSpan lastPause = TimeSpan.FromMilliseconds(250), lastPatience = TimeSpan.FromSeconds(2);

    readonly Dictionary<string, DataStorageState> storageStateMap = [];
    readonly CompositeDisposable subscriptions = [];

    /// <summary>What the disk has not taken, by its id. It has come further than the file, also when its child has left the game.</summary>
    readonly Dictionary<string, IFullDataStorage> refused = [];

    double nextTry;

    public event Action<string, IFullDataStorage>? onDataModelChanged;
    public event Action<string, IFullDataStorage>? onDataModelPersisted;
    public event Action<string, IFullDataStorage>? onWriteRefused;
    public event Action<string>? onFileReplaced;

    /// <summary>Something would be lost with the end of the program.</summary>
    public bool IsRefused => refused.Count > 0 || world.Preferences.IsRefused;

    internal StorageLoader Loader { get; init; } = new($"{nameof(DataStorageManager)}: ");

    public void Initialize()
    {
        DebugLog("Initialize");
        subscriptions.Add(world.Scenes.Unloaded.Subscribe(OnSceneUnloaded));
        subscriptions.Add(world.Scenes.Loaded.Subscribe(OnSceneLoaded));
        subscriptions.Add(world.Application.Paused.Subscribe(OnPause));
        subscriptions.Add(world.Application.Focused.Subscribe(OnFocus));
        subscriptions.Add(world.Application.Quitting.Subscribe(_ => OnQuit()));
        subscriptions.Add(world.Application.Ending.Subscribe(lastWork => lastWork.Add(WriteRefused())));
        foreach (var storage in storages)
            Add(storage, storage.ToString()!, initialize: true);
    }

    /// <summary>A full disk may have room again, and nothing else may ask for a write for long.</summary>
    public void Tick()
    {
        if (Clock.RealTime < nextTry)
            return;
        nextTry = Clock.RealTime + TryingPause;
        if (IsRefused)
            PersistChanges();
    }

    /// <summary>The end of the application's services: the last chance to write.</summary>
    public void LateDispose()
    {
        DebugLog("LateDispose");
        subscriptions.Dispose();
        PersistChanges();
        storageStateMap.Clear();
    }

    void IDisposable.Dispose() => LateDispose();

    public void InitializeAndAdd(IFullDataStorage storage, string id) => Add(storage, id, initialize: true);

    /// <summary>Registers a storage, after reading it if told to. The same storage again changes nothing.</summary>
    public void Add(IFullDataStorage storage, string id, bool initialize)
    {
        if (storageStateMap.TryGetValue(id, out var present))
        {
            if (present.storage == storage)
                return;
            // A scene may come before the one it replaces has gone. Nothing that its storage gets would ever be written.
            Log.Warning($"{nameof(DataStorageManager)}: another storage takes the place of {id}");
            Remove(present.storage);
        }
        if (initialize)
            Loader.Load(storage);
        if (refused.TryGetValue(id, out var unwritten))
            foreach (var key in unwritten.GetAllKeys())
                storage.Set(key, unwritten.Get(key));
        storageStateMap[id] = new(id, storage);
        storage.OnDataChanged += OnDataModelChanged;
    }

    /// <summary>Forgets a storage, after writing what has changed in it.</summary>
    public void Remove(IFullDataStorage storage)
    {
        if (Find(storage) is not { } state)
            return;
        DebugLogFormat("Removing storage {0}, changed {1}, persist on removal {2}", storage, state.changed, settings.persistOnRemoval);
        if (IsDue(state) && settings.persistOnRemoval)
            Persist(state);
        storage.OnDataChanged -= OnDataModelChanged;
        storageStateMap.Remove(state.id);
    }

    public void Remove(string id)
    {
        if (Get(id) is { } storage)
            Remove(storage);
    }

    public bool Contains(IFullDataStorage storage) => Find(storage) != null;
    public bool Contains(string id) => storageStateMap.ContainsKey(id);
    public IFullDataStorage? Get(string id) => storageStateMap.GetValueOrDefault(id)?.storage;
    public IFullDataStorage? GetRefused(string id) => refused.GetValueOrDefault(id);
    public void Clear(string id) => Get(id)?.DeleteAll();

    public bool IsDirty(string id) => storageStateMap.GetValueOrDefault(id) is { changed: true };

    public void SetDirty(string id, bool dirty)
    {
        if (storageStateMap.TryGetValue(id, out var state))
            state.changed = dirty;
    }

    public void SetEnabled(string id, bool enabled)
    {
        if (storageStateMap.TryGetValue(id, out var state))
            state.enabled = enabled;
    }

    public void TellFileReplaced(string id)
    {
        refused.Remove(id); // what is there now holds, even if that is nothing
        onFileReplaced?.Invoke(id);
    }

    public void PersistChanges()
    {
        DebugLog($"PersistChanges: {storageStateMap.Count} storages");
        foreach (var state in storageStateMap.Values.ToArray()) // whoever is told of a write may register storages
            if (IsDue(state))
                Persist(state);
        foreach (var id in refused.Keys.ToArray())
            if (!Contains(id) && GetRefused(id) is { } storage)
                Persist(new(id, storage));
        world.Preferences.WriteRefused();
    }

    async Task WriteRefused()
    {
        for (var waited = WallStopwatch.StartNew(); IsRefused && waited.Elapsed < lastPatience; PersistChanges())
            await After.OnWallClock(lastPause);
    }

    // Opened anew, a refused one has no changes of its own.
    bool IsDue(DataStorageState state) => state.enabled && (state.changed || refused.ContainsKey(state.id));

    void Persist(DataStorageState state)
    {
        DebugLog($"PersistChanges in dirty storage {state.storage}");
        try
        {
            (TrySave(state) ? onDataModelPersisted : onWriteRefused)?.Invoke(state.id, state.storage);
        }
        catch (Exception e)
        {
            Log.Fault(e, $"writing the storage {state.storage}");
        }
    }

    /// <returns>False if the disk refuses. The others must still be written, and this one stays dirty for the next occasion.</returns>
    bool TrySave(DataStorageState state)
    {
        try
        {
            state.storage.Save();
            state.changed = false;
            refused.Remove(state.id);
            return true;
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException)
        {
            refused[state.id] = state.storage;
            Log.Error($"{nameof(DataStorageManager)}: could not write {state.storage}: {e.Message}");
            return false;
        }
    }

    DataStorageState? Find(IFullDataStorage storage) => storageStateMap.Values.FirstOrDefault(state => state.storage == storage);

    void OnDataModelChanged(IFullDataStorage storage)
    {
        DebugLog($"Storage Changed {storage})");
        if (Find(storage) is not { } state)
            return;
        state.changed = true;
        onDataModelChanged?.Invoke(state.id, storage);
    }

    void OnSceneUnloaded(Scene scene) => OnSceneChanged(scene, settings.persistOnUnloadedScenes, nameof(OnSceneUnloaded));

    void OnSceneLoaded(Scene scene) => OnSceneChanged(scene, settings.persistOnLoadedScenes, nameof(OnSceneLoaded));

    void OnSceneChanged(Scene scene, List<SceneField> persistOn, string notice)
    {
        if (!persistOn.Exists(field => field.SceneName == scene.Name))
            return;
        DebugLog($"{notice}: {scene.Name}");
        PersistChanges();
    }

    void OnFocus(bool hasFocus)
    {
        DebugLog($"OnFocus hasFocus {hasFocus}");
        if (!hasFocus && settings.persistOnFocusLost)
            PersistChanges();
    }

    void OnPause(bool paused)
    {
        DebugLog($"OnPause paused {paused}");
        if (paused && settings.persistOnPause)
            PersistChanges();
    }

    void OnQuit()
    {
        DebugLog("OnQuit");
        if (settings.persistOnQuit)
            PersistChanges();
    }

    void DebugLog(string message)
    {
        if (settings.debug)
            Log.Info($"{nameof(DataStorageManager)}: {message}");
    }

    void DebugLogFormat(string message, params ReadOnlySpan<object> args) => DebugLog(string.Format(CultureInfo.InvariantCulture, message, args));

    sealed class DataStorageState(string id, IFullDataStorage storage)
    {
        public readonly string id = id;
        public bool changed;
        public bool enabled = true;
        public readonly IFullDataStorage storage = storage;
    }

    /// <summary>When changed storages are written.</summary>
    public sealed class Settings
    {
        public bool debug;
        public List<SceneField> persistOnUnloadedScenes = [];
        public List<SceneField> persistOnLoadedScenes = [];
        public bool persistOnFocusLost = true;
        public bool persistOnPause = true;
        public bool persistOnQuit = true;
        public bool persistOnRemoval = true;
    }
}
