namespace Quillfen.Tallyvale;

/// <summary>Changes the scene behind a curtain. As a component it is all that the scene in between holds.</summary>
public sealed class ScLoading : Component
{
    public static readonly ScreenOrientation[] ORIENTATIONS_PORTRAITS = [ScreenOrientation.Portrait, ScreenOrientation.PortraitUpsideDown];
    public static readonly ScreenOrientation[] ORIENTATIONS_LANDSCAPES = [ScreenOrientation.LandscapeRight, ScreenOrientation.LandscapeLeft];

    static string m_ScToLoad = "";
    static Template? m_LoadAnimTemplate;

    /// <summary>The running load of the target scene.</summary>
    public Task<Scene>? AO;

    static GOLoader? m_Loader => World.Current.Scenes.Find<GOLoader>(includeInactive: true);

    /// <summary>Leads to another scene. While a curtain hangs, further calls do nothing.</summary>
    public static void LoadLevel(string sceneName)
    {
        if (m_Loader is { IsAlive: true })
            return;
        m_ScToLoad = sceneName;
        CreateLoader();
        ProfileContextManager.Instance?.m_AnalyticsMgr.EnterMenuPage(sceneName, true);
    }

    public static ScreenOrientation[] GetAllowedOrientations(string sceneName) =>
        sceneName is SceneNames.MainMenu or SceneNames.MarketMenu or SceneNames.Treasure ? ORIENTATIONS_LANDSCAPES : ORIENTATIONS_PORTRAITS;

    public static Task<Scene> LoadLevelAsync(string sceneName) => World.Current.Scenes.Load(sceneName);

    protected override void OnStarted() => LoadTarget().Forget("loading a scene");

    protected override void OnDestroyed()
    {
        if (m_Loader is { IsAlive: true })
            m_Loader.StartFadeOut();
    }

    static void CreateLoader()
    {
        m_LoadAnimTemplate ??= World.Current.Resources.Template("LoadAnimRod")
            ?? throw new InvalidOperationException($"Define the templates of {nameof(LoadingScreen)} before a scene is changed.");
        var thing = m_LoadAnimTemplate.Copy();
        var loader = thing.Get<GOLoader>()!;
        loader.PlaceBeforeCamera();
        var left = World.Current.Scenes.Active;
        loader.m_ActFadeIn += () =>
        {
            if (left.IsLoaded)
                LoadLevelAsync(SceneNames.Loading).Forget("loading the scene between two others");
            else // the profile has quit while the curtain dropped: its game must not begin without it
                loader.StartFadeOut();
        };
        loader.m_ActFadeOut += thing.Destroy;
    }

    async Task LoadTarget()
    {
        try
        {
            await (AO = LoadLevelAsync(m_ScToLoad));
        }
        catch (SceneLoadException e) when (m_ScToLoad != SceneNames.MainMenu)
        {
            Log.Error($"{e.Message} Back to the menu.");
            await (AO = LoadLevelAsync(SceneNames.MainMenu));
        }
    }
}
