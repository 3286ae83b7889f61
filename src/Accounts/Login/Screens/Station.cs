namespace Quillfen.AccountServices;

/// <summary>What the screens of the login are made of: a train of fruit, a sign above it, and the little stationmaster.</summary>
static class Station
{
    public const string LoginArt = "family/login/login-", Bounce = "Bounce";

    /// <summary>Where the wheels stand; and the middle of a carriage's plate and window, above that.</summary>
    public const float Rail = -3.7f, PlateHeight = 1.28f, WindowHeight = 2.74f;

    /// <summary>On the grass before the train.</summary>
    public const float ButtonY = -4.42f;

    const string Vale = "screens/menu/menu-", Poses = "family/login/mascot";

    static readonly string[] layers = [Vale + "1-sky", Vale + "2-mountains", Vale + "3-vale", LoginArt + "station"];
    static readonly Colour brown = Colour.FromHex("6B4150");

    public static SceneObject Landscape() => new("Station", z: 10)
    {
        layers.Select(static (layer, i) => new SceneObject("Layer", z: -i) { new Sprite(layer) }),
        AccountMenuScene.Corner("left", -1),
        AccountMenuScene.Corner("right", 1),
    };

    public static SceneObject OnRail(string picture, float x, float scale = 1) => new(picture, x, Rail, scale: scale) { new Sprite(LoginArt + picture) };

    public static SceneObject Engine(float x, float scale = 1) => OnRail("engine", x, scale).Holding(Puff(1, 2.6f), Puff(2, 3.4f));

    /// <summary>Truck, one carriage in the middle, and engine.</summary>
    public static SceneObject ShortTrain(string carriage, float scale) => new("Train")
    {
        OnRail("coupling", -2.47f), OnRail("coupling", 2.47f),
        OnRail("truck", -4.6f, 1.02f), Engine(5.2f, 1.02f), OnRail(carriage, 0, scale),
    };

    /// <summary>The words on a carriage, still to be put in their place.</summary>
    public static SceneObject Plate(Caption words, float scale = 1) => Paragraph(words, 0.42f * scale, brown).Sized(2.7f * scale, 0.6f * scale);

    public static SceneObject Sign(Caption title, float width = 7.6f, Caption? secondLine = null)
    {
        var height = secondLine == null ? 1.5f : 1.8f;
        var words = Column(Paragraph(title, 0.54f, brown).High(0.72f)).Gap(0).Align(null, 0.5f).Margin(new(0.5f, 0));
        if (secondLine is { } line)
            words.Add(Paragraph(line, 0.36f, QuietInk).High(0.46f));
        return Stack(Rope(-1), Rope(1), Stack(words).With(new Panel(LoginArt + "sign", 66, air: 0.16f))).Named("Sign").Sized(width, height).At(0, 4.41f - height / 2);

        SceneObject Rope(int side) => new("Rope", side * 0.36f * width, height / 2) { new Sprite(LoginArt + "rope") };
    }

    public static SceneObject GameTitle(IComponentContext scope)
    {
        var root = Stack().Sized(9, 2.6f).At(0, 3.1f);
        root.LocalScale = new(1.12f, 1.12f, 1);
        return root.Named("Title").With(new TitleLocalizer(scope.Resolve<MainMenuController.Settings>(), root));
    }

    /// <summary>He waves and blinks, and leaps at the trigger <see cref="Bounce"/>.</summary>
    public static SceneObject Mascot(float x = -5.75f) => new("Mascot", x, -4.75f)
    {
        new Sprite(Poses),
        new Animator(
            new("Idle", new Clip(6, loops: true).Picture("", Pose(0, "-wave-1"), Pose(0.25f, "-wave-2"), Pose(0.5f, "-wave-1"), Pose(0.75f, "-wave-2"),
                Pose(1, "-wave-1"), Pose(1.25f, "-wave-2"), Pose(1.5f, ""), Pose(3.6f, "-blink"), Pose(3.75f, "")), StateChange.On(Bounce, Bounce)),
            new(Bounce, new Clip(0.8f).Picture("", Pose(0, "-bounce-1"), Pose(0.1f, "-bounce-2"), Pose(0.18f, "-bounce-3"), Pose(0.4f, "-bounce-4"), Pose(0.5f, "")),
                StateChange.AtEnd("Idle"))),
    };

    /// <summary>Keeps hands and keys off a screen while its controller works, and shows nothing.</summary>
    public static SceneObject Blocker() => FullScreen().Named("Blocker").With(new Modal()).Hidden();

    static (float, string?) Pose(float time, string name) => (time, Poses + name);

    static SceneObject Puff(int kind, float seconds) => new("Steam", 1.82f, 4.5f)
    {
        new Sprite($"{LoginArt}steam-{kind}"),
        new Animator(new AnimatorState("Rise", new Clip(loops: true)
            .Position("", (0, new(1.82f, 4.5f, 0)), (0.3f * seconds, new(1.65f, 5.2f, 0)), (seconds - 0.05f, new(0.5f, 6.3f, 0)), (seconds, new(1.82f, 4.5f, 0)))
            .Scale("", (0, new(0.4f)), (seconds - 0.05f, new(1.5f)), (seconds, new(0.4f)))
            .Alpha("", (0, 0), (0.3f, 1), (0.5f * seconds, 0.9f), (seconds - 0.15f, 0), (seconds, 0)))),
    };
}

/// <summary>Puts the game's title, as the edition has it, in its place.</summary>
public sealed class TitleLocalizer(MainMenuController.Settings settings, SceneObject titleRoot) : Component
{
    protected override void OnStarted()
    {
        titleRoot.DestroyChildren();
        World.Resources.Template(settings.titleResourcePath)?.Copy(titleRoot);
    }
}
