using Quillfen.Tallyvale.Localization;
using Quillfen.Tallyvale.Utilities;
using Vexo.NumberSentenceToSpeech;
using Vexo.Persistence;
using Zumlo.Profiles;

namespace Quillfen.Tallyvale;

/// <summary>
/// Everything that belongs to the profile that plays, and the way to it for all code of the game.
/// It stands first in its scene, so that the others find it from their first hook on.
/// </summary>
public sealed class ProfileContextManager(
    IProfile profile,
    DataStorageManager dataStorageManager,
    ISerializor<string> dataSerializer,
    AppPrefManager appPrefManager,
    TextManager textManager,
    INumberSentenceToSpeechPlayer numberSentenceToSpeechPlayer) : Component
{
    public static ProfileContextManager? Instance { get; set; }
    public static IAppContextServiceLayer? AppContextService => AppContextLayerHelper.implementation;

    public AnalyticsMgr m_AnalyticsMgr = new();
    public RateApp? rateApp;
    public IStoreService? storeService;
    public IAppConfigService? appConfigService;

    public IFullDataStorage? AppStorage { get; set; }
    public IFullDataStorage? ProfileStorage { get; set; }
    public ProfileStatusManager? ProfileStatusManager { get; set; }

    public IProfile Profile => profile;
    public AppPrefManager AppPrefManager => appPrefManager;
    public TextManager TextManager => textManager;
    public INumberSentenceToSpeechPlayer NumberSentenceToSpeechPlayer => numberSentenceToSpeechPlayer;

    protected override void OnCreated()
    {
        Instance = this;
        AppStorage = dataStorageManager.Get("app");
        ProfileStorage = new FileBaseStorageWithId(new ObjectFileStorer(dataSerializer, StorageUtility.GetProfileSavePath(profile.Id)), profile.Id);
        dataStorageManager.InitializeAndAdd(ProfileStorage, profile.Id);
        ProfileStatusManager = new(ProfileStorage);
        // Last: the game must be saved even if the stores' settings are missing.
        storeService = new StoreService();
        appConfigService = new AppConfigService();
        rateApp = new(storeService, appConfigService);
        this.Run(StartSpeech);
    }

    async Task StartSpeech(CancellationToken token)
    {
        await new NumberSenteceToSpeechCatalogLoader(World.Resources).LoadNumberSentenceToSpeechCatalog().Within(token);
        if (AppContextService is { } layer)
            await layer.InitializeNumberSentenceToSpeechPlayer();
    }

    /// <summary>Some of the saved game could not be read, and the next save would wipe that out.</summary>
    public void KeepCopyOfSavedGame()
    {
        try
        {
            if (new SafeFile(StorageUtility.GetProfileSavePath(profile.Id)).CopyAside() is { } aside)
                Log.Warning($"The saved game was not understood whole and was kept as {aside}");
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException)
        {
            Log.Error($"No copy of the saved game could be kept: {e.Message}");
        }
    }

    protected override void OnFixedStep() => ProfileStatusManager?.FixedStep();

    protected override void OnPaused(bool paused)
    {
        if (paused)
            m_AnalyticsMgr.Pause();
        else
            m_AnalyticsMgr.UnPause();
    }

    protected override void OnDestroyed()
    {
        if (ProfileStorage != null)
            dataStorageManager.Remove(ProfileStorage);
        if (Instance == this)
            Instance = null;
    }
}
