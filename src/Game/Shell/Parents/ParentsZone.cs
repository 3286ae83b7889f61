using Autofac;
using Quillfen.Tallyvale.Localization;
using Quillfen.Tallyvale.Utilities;
using static Quillfen.Engine.Layouts;
using static Quillfen.Tallyvale.MenuWindow;

namespace Quillfen.Tallyvale;

/// <summary>The window behind the gate: language and music, our other games, and what a child learns here.</summary>
public static class ParentsZone
{
    public const string Name = "ParentsZone", FirstTab = "bouton1", GamesPage = "Onglet2";

    const float FirstTabX = -4.4f, TabWidth = 2.26f;

    /// <summary>From one panel of a stack to the next: they are pale, and would shine through each other.</summary>
    const float StackStep = 2.16f;

    static readonly Colour paleInk = Colour.FromHex("8A6470");

    static readonly (string Picture, string Name, string Key)[] games =
    [
        ("pies", "Crumblewick", "Crumblewick"),
        ("clock", "Owl and Noon", "OwlAndNoon"),
        ("sails", "Sailshape", "Sailshape"),
        ("songs", "Humblebrook", "Humblebrook"),
    ];

    public static SceneObject Build(IComponentContext services, LanguageWindow languages, AgeGatePopUp? gate)
    {
        List<BT_OngletParentCorner> tabs =
        [
            Tab(0, "languages", languages.Page("Onglet1")),
            Tab(1, "games", Games(services.Resolve<TouchableManager>(), gate).Hidden()),
            Tab(2, "about", About(services.Resolve<Resources>()).Hidden()),
        ];
        return MenuWindow.Build(Name, static window => new BT_CloseObject { m_ToClose = window },
        [
            .. tabs.Select(static tab => tab.Owner),
            .. tabs.Select(static tab => tab.m_Page),
            new("Rate", 4.52f, 3.84f, -0.2f) { new Sprite(Art + "zone-rate"), new CircleCollider(0.65f), new BT_RateApp() },
        ]).With(new Pn_ParentZone { m_lBT = tabs });
    }

    // A closed tab stands behind the window, the open one before it.
    static BT_OngletParentCorner Tab(int index, string icon, SceneObject page)
    {
        var tab = new BT_OngletParentCorner { m_Page = page };
        var look = new Animator(
            new("Closed", Showing(open: false), StateChange.If("Clic", "Hop"), StateChange.If("Active", "Open")),
            new("Hop", Showing(open: true).Scale("Icon", (0, new(0.8f)), (0.12f, new(1.15f)), (0.25f, Vector3.One)), StateChange.IfNot("Active", "Closed")),
            new("Open", Showing(open: true), StateChange.IfNot("Active", "Closed")));
        look.SetBool("Active", page.Active);
        _ = new SceneObject($"bouton{index + 1}", FirstTabX + index * TabWidth, 3.9f)
        {
            tab,
            look,
            new BoxCollider(TabWidth, 1.1f),
            new SceneObject("Closed", y: 0.02f, z: Depth + 0.1f) { new Sprite(Art + "zone-tab-off") },
            new SceneObject("Open", y: -0.02f, z: Depth - 0.05f, active: false) { new Sprite(Art + "zone-tab-on") },
            new SceneObject("Icon") { new Sprite($"{Art}zone-icon-{icon}") },
        };
        return tab;

        static Clip Showing(bool open) => new Clip().Active("Open", (0, open)).Active("Closed", (0, !open)).Scale("Icon", (0, Vector3.One));
    }

    static SceneObject Games(TouchableManager touches, AgeGatePopUp? gate)
    {
        var carousel = new AddPannel
        {
            m_LBtAdd = [],
            m_Center = Anchor("Centre", -0.44f, 0, 0, 1.12f),
            m_Left = Anchor("Above", 2.12f, 2, AddPannel.LeftTilt, 0.94f),
            m_Right = Anchor("Below", -3, 2, AddPannel.RightTilt, 0.94f),
            m_BTLeft = new("Up", 5, 0.4f, -0.1f, scale: 1.12f) { new Sprite("ui/ui-arrow-up"), new CircleCollider(0.65f) },
            m_BTRight = new("Down", 5, -1.3f, -0.1f, scale: 1.12f) { new Sprite("ui/ui-arrow-down"), new CircleCollider(0.65f) },
        };
        carousel.m_LBtAdd.AddRange(games.Select(Panel));

        // Pressed flat, so that the deepest panel still lies before the window.
        var panels = new SceneObject("Carousel", y: 0.64f) { LocalScale = new(1, StackStep, 0.05f) }
            .With(carousel)
            .Holding([carousel.m_Center, carousel.m_Left, carousel.m_Right, .. carousel.m_LBtAdd.Select(static panel => panel.m_Root)]);
        return new(GamesPage)
        {
            new SceneObject("Swipes", y: -0.64f, z: 0.4f) { new BoxCollider(11.5f, 7.7f) }.With(Swiping(new())),
            Stack(panels).Named("Sheet").With(new Mask()).Sized(11.4f, 7.6f).At(0, -0.64f),
            carousel.m_BTLeft.With(new BT_AddNextPrec(touches) { m_Ctrl = carousel, m_Sens = -1 }),
            carousel.m_BTRight.With(new BT_AddNextPrec(touches) { m_Ctrl = carousel, m_Sens = 1 }),
        };

        static SceneObject Anchor(string name, float y, float z, float tilt, float scale) =>
            new(name, -0.4f, y / StackStep, z) { LocalAngles = new(tilt, 0, 0), LocalScale = new(scale, scale / StackStep, 0.1f) };

        Component[] Swiping(Touchable area) => [area, new AddPanel_Drag(touches) { m_Ctrl = carousel, m_Tch = area }];

        BT_AddPannel Panel((string Picture, string Name, string Key) game)
        {
            var app = new AppConfig { m_AppName = game.Key, m_ProductFullName = game.Name, m_AppIdAndroid = $"com.quillfen.{game.Key.ToLowerInvariant()}" };
            var panel = new BT_AddPannel { m_Root = new(game.Key) };
            panel.m_Root.With(panel, new Sprite($"{Art}zone-{game.Picture}-panel")).Holding(
                Stack().Named("Name").With(new Label(game.Name) { CharacterSize = 0.4f, Colour = Ink, Anchor = new(0, 0.5f) }).Sized(2.05f, 0.6f).At(-0.94f, 0.72f).AtDepth(-0.1f),
                Words($"Games.{game.Key}", new() { CharacterSize = 0.22f, Colour = Ink, Anchor = new(0, 0.5f) }).Sized(3.8f, 0.36f).At(-1.82f, -0.43f).AtDepth(-0.1f),
                new SceneObject("Store", -2.11f, -1.1f, -0.1f)
                {
                    new StretchedSprite("screens/controls/button-medium-green", new(3.36f, 0.86f), new(45, 39, 45, 47)),
                    new BoxCollider(3.3f, 0.8f),
                    Words("Games.Store", new() { CharacterSize = 0.3f, OutlineColour = Colour.FromHex("2B5634"), OutlineWidth = 0.04f }).Sized(2.9f, 0.5f).At(0, 0.03f).AtDepth(-0.1f),
                }.With(Swiping(new BT_BuyApp { m_AppConf = app, m_AgaGate = gate })));
            return panel;
        }
    }

    static SceneObject About(Resources resources) => Column(
        Words("About.Title", new() { CharacterSize = 0.46f, Colour = Ink }),
        Row(Picture("items/apple-1", 0.8f), Picture("items/apple-10", 0.8f), Picture("items/apple-100", 0.8f)).Gap(0.6f).High(1),
        Paragraph("About.Learning"),
        Paragraph("About.Help"),
        Paragraph("About.Saving"),
        Stack(Stack().With(new Label(resources.Text("credits")?.Trim() ?? "") { CharacterSize = 0.19f, Colour = paleInk }))
            .Named("Credits").With(new Panel("screens/controls/card", 42)).Pad(0.16f)
    ).Named("Onglet3").Gather(0.5f).Gap(0.2f).Sized(10.9f, 7.2f).At(0, -0.69f);

    static SceneObject Paragraph(string key) => Words(key, new() { CharacterSize = 0.32f, Colour = Ink });

    static SceneObject Words(string key, Label label) => Stack().Named(key).With(label, new AutoMultiligual { Key = key });
}
