using Autofac;
using Quillfen.Tallyvale.Localization;
using Quillfen.Tallyvale.Utilities;
using Vexo.NumberSentenceToSpeech;

namespace Quillfen.Tallyvale;

/// <summary>The first thing a child sees: the whole vale, its friends on the near hill, and a plant whose fruits lead on.</summary>
public static class MainMenuScene
{
    const string Pictures = "screens/menu/menu-";

    public static SceneDefinition Definition { get; } = new(SceneNames.MainMenu, Build);

    static IEnumerable<SceneObject> Build(IComponentContext scope)
    {
        yield return new("Main Camera", z: -20) { new Camera() };
        yield return Landscape("Sky", "1-sky", 14, follows: 0);
        yield return Landscape("Mountains", "2-mountains", 13, follows: 0.04f);
        yield return Landscape("Vale", "3-vale", 12, follows: 0.1f);
        yield return new("Title", 0, 2.14f, 10, scale: 0.94f) { new Sprite(Pictures + "title"), Idle.Floating(3.7f) };

        var hill = Landscape("Hill", "4-hill", 11, follows: 0.2f);
        hill.Add(Friend("5", -5.76f, -4.30f, 0.92f, 3.1f));
        hill.Add(Friend("3-happy", -4.68f, -4.70f, 1, 2.3f));
        hill.Add(Friend("1", 3.68f, -4.74f, 1, 2.7f));
        hill.Add(Friend("8", 4.98f, -4.46f, 0.9f, 3.4f));
        var preferences = scope.Resolve<AppPrefManager>();
        var texts = scope.Resolve<TextManager>();
        var languages = new LanguageWindow(preferences, texts, scope.Resolve<INumberSentenceToSpeechPlayer>()).Build();
        hill.Add(Cluster(preferences, languages));
        yield return hill;

        yield return Corner("left", -1);
        yield return Corner("right", 1);
        yield return new("Touch") { new TouchableRetention(scope.Resolve<TouchableManager>()) };
        yield return languages;
        yield return NumberGate.Build(texts);
    }

    static SceneObject Landscape(string name, string picture, float z, float follows) => new(name, z: z)
    {
        new Sprite(Pictures + picture),
        new FollowsPointer { m_Reach = follows },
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

    static SceneObject Cluster(AppPrefManager preferences, SceneObject languages)
    {
        var play = Bubble("Play", new(0, 3.24f), 1.15f, new("ui/ui-play"), scale: 1.1f);
        play.m_SceneToLoad = SceneNames.Treasure;

        var parents = Bubble("Parents", new(2.3f, 2.34f), 0.9f, new(Pictures + "parents"), coverScale: 0.77f);
        parents.m_WinToOpen1 = languages;
        parents.UseAgeGate = true;

        var language = Bubble("Language", new(-2.06f, 2.26f), 0.7f, new(Pictures + "language"), cover: "small");
        language.m_WinToOpen1 = languages;
        language.Owner.Find("Fruit")!.Add(new SceneObject("Flag", z: -0.01f, scale: 0.46f) { new Sprite(), new PresentFlag(preferences) });

        var music = Bubble("Music", new(-3.22f, 1.16f), 0.7f, new(), cover: "small");
        music.m_WinToOpen1 = languages;
        music.Owner.Find("Fruit")!.Add(new MusicSign(preferences));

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
