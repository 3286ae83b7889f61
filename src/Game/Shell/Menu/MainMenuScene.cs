using Autofac;
using Quillfen.Tallyvale.Localization;
using Quillfen.Tallyvale.Scenes;
using Quillfen.Tallyvale.Sound;
using Quillfen.Tallyvale.Utilities;
using Vexo.NumberSentenceToSpeech;

namespace Quillfen.Tallyvale;

/// <summary>The first thing a child sees: the whole vale, its friends on the near hill, and a plant whose fruits lead on.</summary>
public static class MainMenuScene
{
    const string Pictures = "screens/menu/menu-";

    /// <summary>Layer of the windows: whatever goes on in the vale, they lie before it.</summary>
    const string Front = "Front";

    public static SceneDefinition Definition { get; } = new(SceneNames.MainMenu, Build);

    /// <summary>Bound by a service layer that wants another menu than the usual one.</summary>
    public sealed class Settings
    {
        /// <summary>The parents' bubble leaves the game, for an area that has a gate of its own.</summary>
        public bool parentsHaveOwnArea;
    }

    static IEnumerable<SceneObject> Build(IComponentContext services)
    {
        var preferences = services.Resolve<AppPrefManager>();
        var texts = services.Resolve<TextManager>();
        var choices = new LanguageWindow(preferences, texts, services.Resolve<INumberSentenceToSpeechPlayer>());
        var languages = choices.Build();
        var gate = NumberGate.Build(texts);
        var zone = ParentsZone.Build(services, choices, gate.Get<AgeGatePopUp>());
        languages.SetLayerBelow(Front);
        zone.SetLayerBelow(Front);
        gate.SetLayerBelow(Front);

        var camera = new Camera();
        return
        [
            new("Main Camera", z: -20) { camera },
            new("Front Camera", z: -20) { new Camera { Number = 1, OnlyLayer = Front, DrawsModals = true }, new FrontCam { m_CamToCopy = camera } },
            Landscape("1-sky", 14, follows: 0),
            Landscape("2-mountains", 13, follows: 0.04f),
            Landscape("3-vale", 12, follows: 0.1f),
            new("Title", 0, 2.14f, 11, scale: 0.94f) { new Sprite(Pictures + "title"), Idle.Floating(3.7f) },
            Landscape("4-hill", 10, follows: 0.2f,
                Friend("5", -5.76f, -4.30f, 0.92f, 3.1f),
                Friend("3-happy", -4.68f, -4.70f, 1, 2.3f),
                Friend("1", 3.68f, -4.74f, 1, 2.7f),
                Friend("8", 4.98f, -4.46f, 0.9f, 3.4f),
                Cluster(preferences, languages, zone, services.ResolveOptional<Settings>() ?? new())),
            Corner("left", -1),
            Corner("right", 1),
            GameScreen.UnsavedSign(isBelow: true),
            languages,
            zone,
            gate,
            new("Touch") { new TouchableRetention(services.Resolve<TouchableManager>()) },
            LoadingScreen.Pictures(),
            .. Ambience(services.Resolve<Resources>(), preferences),
        ];
    }

    static IEnumerable<SceneObject> Ambience(Resources resources, AppPrefManager preferences)
    {
        if (resources.Clip(Sounds.MapAmbience) is { } breeze)
            yield return new("Ambience") { new SoundAmbiance(preferences) { m_Sound = breeze } };
    }

    static SceneObject Landscape(string picture, float z, float follows, params SceneObject[] things) => new(picture, z: z)
    {
        new Sprite(Pictures + picture),
        new FollowsPointer { m_Reach = follows },
        things,
    };

    static SceneObject Friend(string picture, float x, float y, float scale, float seconds) => new($"Nubo {picture}", x, y, -2, scale: scale)
    {
        Shadow(),
        new SceneObject("Body") { new Sprite($"nubos/nubo-{picture}"), Idle.Swaying(seconds) },
    };

    static SceneObject Shadow()
    {
        var shadow = new SceneObject("Shadow", 0.08f, 0, 0.1f) { new Sprite("items/ground-shadow") { Colour = Colour.FromHex("1E223C47") } };
        shadow.LocalScale = new(1.1f, 0.2f, 1);
        return shadow;
    }

    static SceneObject Corner(string side, int direction) => new($"Corner {side}", z: -5)
    {
        new Sprite(Pictures + "corner-" + side),
        new CornerPlant { m_Side = direction },
    };

    static SceneObject Cluster(AppPrefManager preferences, SceneObject languages, SceneObject zone, Settings settings)
    {
        var play = Bubble("Play", new(0, 3.24f), 1.15f, new("ui/ui-play"), scale: 1.1f);
        play.m_SceneToLoad = SceneNames.Treasure;

        var parents = Bubble("Parents", new(2.3f, 2.34f), 0.9f, new(Pictures + "parents"), coverScale: 0.77f);
        if (settings.parentsHaveOwnArea)
            parents.Owner.Add(new BubbleChildLoadParentsArea { touchable = parents.m_Tch });
        else
            (parents.m_WinToOpen1, parents.UseAgeGate) = (zone, true);

        var language = Bubble("Language", new(-2.06f, 2.26f), 0.7f, new(Pictures + "language"), cover: "small");
        language.m_WinToOpen1 = languages;
        language.Owner.Child("Fruit").Add(new SceneObject("Flag", z: -0.01f, scale: 0.46f) { new Sprite(), new PresentFlag(preferences) });

        var music = Bubble("Music", new(-3.22f, 1.16f), 0.7f, new(), cover: "small");
        music.m_WinToOpen1 = languages;
        music.Owner.Child("Fruit").Add(new MusicSign(preferences));

        List<BubbleChild> bubbles = [play, parents, language, music];
        return new("Bubbles", 0, -4.84f, -3, scale: 0)
        {
            new MenuBubble { m_LBubble = bubbles, m_BblPuzzle = play, m_BblParents = parents },
            new SceneObject("Plant") { new Sprite(Pictures + "plant") },
            bubbles.Select(static bubble => bubble.Owner),
        };
    }

    static BubbleChild Bubble(string name, Vector2 place, float radius, Sprite fruit, float scale = 1, string cover = "large", float coverScale = 1)
    {
        var touch = new Touchable();
        var husk = new SceneObject("Cover", z: -0.1f, active: false, scale: coverScale) { new Sprite($"{Pictures}cover-{cover}") };
        var bubble = new BubbleChild { m_Tch = touch, m_Cache = husk };
        _ = new SceneObject(name, place.X, place.Y, -0.5f, scale: scale)
        {
            bubble,
            touch,
            new CircleCollider(radius),
            new SceneObject("Fruit") { fruit, Idle.Wobbling(1.6f + 0.3f * place.Y) },
            husk,
        };
        return bubble;
    }
}
