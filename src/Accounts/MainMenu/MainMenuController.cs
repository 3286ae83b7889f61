namespace Quillfen.AccountServices;

/// <summary>Dresses the main menu, and starts the game of the child who is chosen in it.</summary>
public sealed class MainMenuController(IProfileSessionManager profileSessionManager, ILoginAccessController loginAccess, ISyncProfileManager profileManager, MainMenuController.Settings settings) : Component
{
    const float SelectorDelay = 0.2f;

    public required SceneObject titleContainer, customDecorContainer, tutorArrow;
    public required ProfileSelectorView profileSelector;
    public required Sprite pedestal;
    public string? start;
    public float startVolume = 0.5f;

    protected override void OnStarted()
    {
        InitializeCustomization();
        Listen();
        tutorArrow.Active = profileManager.Count == 0;
        this.Run(InitializeProfileSelectorAsync);
    }

    protected override void OnDestroyed() => StopListening();

    void InitializeCustomization()
    {
        pedestal.Colour = settings.pedestalColor;
        if (settings.customDecorPrefab != "")
            World.Resources.Template(settings.customDecorPrefab)?.Copy(customDecorContainer);
        titleContainer.DestroyChildren();
        World.Resources.Template(settings.titleResourcePath)?.Copy(titleContainer);
    }

    async Task InitializeProfileSelectorAsync(CancellationToken token)
    {
        await After.Seconds(SelectorDelay, token);
        profileSelector.SetVisible(profileSelector.Profiles.Count > 0);
    }

    void OnCurrentUserChanged(IUserInfo? user) => this.Run(InitializeProfileSelectorAsync);

    void OnProfileLaunched(string id)
    {
        if (profileManager.Get(id) is not { } profile)
            return;
        StopListening();
        if (start != null)
            AccountSounds.Play(start, startVolume);
        Play(profile).Forget("the start of a game");
    }

    async Task Play(IProfile profile)
    {
        try
        {
            await profileSessionManager.Start(profile);
        }
        catch when (IsAlive)
        {
            Listen();
            throw;
        }
    }

    void Listen()
    {
        profileSelector.onProfileLaunched += OnProfileLaunched;
        loginAccess.OnCurrentUserChanged += OnCurrentUserChanged;
    }

    void StopListening()
    {
        profileSelector.onProfileLaunched -= OnProfileLaunched;
        loginAccess.OnCurrentUserChanged -= OnCurrentUserChanged;
    }

    public sealed record Settings
    {
        public const string UsualTitle = "Navigation/Title_UI";

        public string titleResourcePath = UsualTitle;
        public Colour pedestalColor = Colour.White;

        /// <summary>The path of a template; empty for none.</summary>
        public string customDecorPrefab = "";
    }
}
