using Quillfen.Tallyvale.Localization;
using Quillfen.Tallyvale.Sound;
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

    ObjectFileStorer? savedGame;

    /// <summary>The profile's file is there but cannot be opened. No game begins then: it could never be saved.</summary>
    public bool IsSavedGameOutOfReach { get; private set; }

    /// <summary>What a child has achieved would be lost with the end of the program.</summary>
    public bool CannotSave => dataStorageManager.IsRefused;

    public IFullDataStorage? AppStorage { get; set; }
    public IFullDataStorage? ProfileStorage { get; set; }
    public ProfileStatusManager? ProfileStatusManager { get; set; }

    public IProfile Profile => profile;
    public AppPrefManager AppPrefManager => appPrefManager;
    public TextManager TextManager => textManager;
    public INumberSentenceToSpeechPlayer NumberSentenceToSpeechPlayer => numberSentenceToSpeechPlayer;
    public TappedNumber TappedNumber { get; } = new(numberSentenceToSpeechPlayer);

    protected override void OnCreated()
    {
        Instance = this;
        AppStorage = dataStorageManager.Get("app");
        OpenSavedGame();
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

    void OpenSavedGame()
    {
        savedGame = new(dataSerializer, StorageUtility.GetProfileSavePath(profile.Id));
        ProfileStorage = new FileBaseStorageWithId(savedGame, profile.Id);
        try
        {
            dataStorageManager.InitializeAndAdd(ProfileStorage, profile.Id);
            ProfileStatusManager = new(ProfileStorage);
        }
        catch (DataFolderException)
        {
            IsSavedGameOutOfReach = true; // told in the log
        }
    }

    /// <summary>Some of the saved game could not be used, and the next save would wipe that out.</summary>
    public void KeepCopyOfSavedGame(string reason) => savedGame?.KeepAside(reason);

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
