namespace Zumlo.Family;

/// <summary>The tester's panel: who is signed in, and which build this is. It lies over everything, and takes no click.</summary>
public sealed class QAGUI : Component
{
    /// <summary>In pixels.</summary>
    const float FontSize = 22, BoxHeight = 115;

    const float OverAllModals = -1000;

    readonly Label text = new() { Alignment = TextAlignment.Left, Anchor = new(0, 1) };
    readonly SceneObject box = Stack().Named("Box").With(new Panel("family/video/video-subtitle", 34)).Align(null, 1).Pad(0.2f).Hidden();

    ZumloFamilyManager? manager;

    public static QAGUI? instance { get; private set; }

    /// <summary>Once on, it is passed on to the sister apps.</summary>
    public static bool Active { get; set; }

    public static void SetActive(bool active) => Active = active;

    public SceneObject Build() => FullScreen(box.Holding(Stack().With(text))).Named(nameof(QAGUI)).AtDepth(OverAllModals).With(this);

    protected override void OnCreated() => instance ??= this;

    protected override void OnStarted()
    {
        if (instance != this)
        {
            Owner.Destroy();
            return;
        }
        Owner.OutliveScenes();
        manager = World.Scenes.Find<ZumloFamilyManager>();
    }

    protected override void OnFrame()
    {
        box.Active = Active && instance == this;
        if (!box.Active)
            return;
        var (pixel, hidden) = (Canvas.ScreenHeight / World.Screen.Height, World.Screen.Hidden);
        box.High(BoxHeight * pixel).Margin(new(hidden.Left * pixel, hidden.Top * pixel, hidden.Right * pixel, 0));
        text.CharacterSize = FontSize * pixel;
        text.Text = $"uuid: {manager?.LoginAccessController?.CurrentUserID}\nusername: {manager?.Session?.Data.userData?.user?.username}"
            + $"\nidentifier: {AppInfoUtility.GetBundleId()} version: {AppInfoUtility.GetFullVersion()}";
    }

    protected override void OnDestroyed()
    {
        if (instance == this)
            instance = null;
    }
}

/// <summary>A link with the parameter "QA" switches the panel on, whatever its value.</summary>
public sealed class QADeepLinkListener : IDeepLinkListener
{
    public void OnLaunchWithDeepLink(string url) => OnDeepLinkActivated(url);

    public void OnDeepLinkActivated(string url) =>
        QAGUI.Active |= QAGUI.instance != null && url.Contains($"{DeepLinkParameters.EnableQAGUI}=", StringComparison.OrdinalIgnoreCase);

    public void Dispose() { }
}
