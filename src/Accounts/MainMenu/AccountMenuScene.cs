using Quillfen.Accessibility;
using Quillfen.AccountServices.Analytics;
using Quillfen.AccountServices.AppVersion.UpdateNotifier;

namespace Quillfen.AccountServices;

/// <summary>Who plays? Each child is a flower in the pot in the middle of the vale.</summary>
public static class AccountMenuScene
{
    const string Vale = "screens/menu/menu-", Pictures = "family/menu/menu-";
    const float PotScale = 0.86f, PotY = -4.52f, FlowerY = PotY + 5.5f * PotScale, BloomSeconds = 0.45f;

    static readonly string[] layers = ["1-sky", "2-mountains", "3-vale", "4-hill"];

    public static SceneDefinition Definition => new(AccountScenes.MainMenu, Build) { Install = Install };

    public static void DefineTemplates(Resources resources) =>
        resources.DefineTemplate(MainMenuController.Settings.UsualTitle, static _ => Picture(Vale + "title", 0.56f).Named("Title"));

    static void Install(ContainerBuilder builder)
    {
        builder.RegisterModule(new UserDialogSystemMonoInstaller());
        builder.RegisterModule(new QuitApplicationOnEscapeControllerInstaller());
        builder.RegisterModule(new AppUpdateNotifierMonoInstaller());
        builder.RegisterModule(new AppUpdateNotifierTeacherModeMonoInstaller());
        SceneCustomizationContainer.Bind(builder);
    }

    static IEnumerable<SceneObject> Build(IComponentContext scope)
    {
        var resources = scope.Resolve<Resources>();
        var teacherAccess = scope.Resolve<TeacherModeViewController>();
        var (status, legal, profiles) = (new StatusMenus(scope), new LegalInfoViewer(resources.Table<LegalInformation>(LegalInformation.TablePath)), new Button());
        var (userLine, statusMenu) = status.InMainMenu();
        var controller = new MainMenuController(
            scope.Resolve<IProfileSessionManager>(), scope.Resolve<ILoginAccessController>(), scope.Resolve<ISyncProfileManager>(), scope.ResolveOptional<MainMenuController.Settings>() ?? new())
        {
            titleContainer = Stack().Named("Title").Align(null, 1).High(2.4f).Margin(new(3.9f, 0.4f, 3.9f, 0)),
            customDecorContainer = new("Decor"),
            tutorArrow = Hint(),
            profileSelector = Carousel(scope),
            pedestal = new(Pictures + "pedestal"),
            start = AccountSounds.Launch,
        };

        var left = Row(
            RoundButton(new(() => status.Dialogs.settingsMenuView?.SetVisible(true)), "gear").Spoken("Quillfen.StatusMenu.SettingsButton"),
            RoundButton(new(() => legal.SetVisible(true)), "book", ButtonColour.Gold).Spoken("Quillfen.LegalInformation.Title")
        ).Gap(0.04f).Align(0, 1).Margin(0.14f);
        var right = Column(
            userLine.Wide(3.7f).Align(1, null).Margin(new(0, 0.1f, 0.16f, 0.16f)),
            scope.Resolve<AppUpdateNotifierView>().Build().Align(1, 0.5f).OnlyWithAccount(scope),
            new TeacherModeToggle(teacherAccess, scope.Resolve<TeacherMode>(), scope.Resolve<IAnalytics>()).Build().Align(1, 0.5f)
        ).Gap(0.04f).Align(1, 1).Margin(0.14f);
        var customizer = scope.Resolve<SceneCustomizationContainer>();
        customizer.Containers = [new(left, AnchorPosition.UpperLeft), new(right, AnchorPosition.UpperRight)];

        return
        [
            new("Main Camera", z: -20) { new Camera() },
            Landscape(),
            FullScreen(
                controller.customDecorContainer,
                controller.titleContainer,
                controller.tutorArrow,
                new SceneObject("Pot", 0, PotY, scale: PotScale) { controller.pedestal },
                controller.profileSelector.Owner,
                PictureButton(profiles, Pictures + "profiles", 1.5f).Named("Profiles").Spoken("Quillfen.Profiles.Title").Pin(0, 0.5f, new(1.14f, 0.7f))
                    .With(new TeacherModeSceneLoader(teacherAccess, scope.Resolve<ITransitioner>(), AccountScenes.ProfileManagement, profiles)),
                left,
                right
            ).Named("Main Menu").With(controller, customizer, new NavigationAnalyticsController(scope.Resolve<IAnalytics>(), AccountScenes.MainMenu) { buttons = [new("Teacher", profiles)] }),
            legal.Build(),
            statusMenu,
            UserDialogs.Root(scope),
        ];
    }

    static SceneObject Landscape() => new("Vale", z: 10)
    {
        layers.Select(static (layer, i) => new SceneObject(layer, z: -i) { new Sprite(Vale + layer) }),
        Friend("family/login/mascot-wave-1", -4, -4.5f, 1.12f, 2.6f),
        Friend("nubos/nubo-5", 4.7f, -4.32f, 0.96f, 3.4f),
        Friend("nubos/nubo-1-happy", 5.62f, -4.7f, 1, 2.3f),
        Corner("left", -1),
        Corner("right", 1),
    };

    static SceneObject Friend(string picture, float x, float y, float scale, float seconds) => new("Friend", x, y, y, scale: scale)
    {
        new Sprite(picture),
        Forever(new Clip(loops: true).Angle("", (0, -2), (seconds / 2, 2), (seconds, -2))),
    };

    internal static SceneObject Corner(string side, int direction) => new($"Corner {side}", z: -6) { new Sprite(Vale + "corner-" + side), new InCorner(direction) };

    /// <summary>While nobody plays here: a bud in the pot, and an arrow that hops over the way to the first profile.</summary>
    static SceneObject Hint() => Stack(
        new SceneObject("Bud", 0, FlowerY, scale: PotScale) { new Sprite(Pictures + "bud") },
        Stack(new SceneObject("Arrow", scale: 0.72f) { new Sprite(Pictures + "hint"), Forever(new Clip(loops: true).Position("", (0, Vector3.Zero), (0.4f, new(0, 0.25f, 0)), (0.8f, Vector3.Zero))) })
            .Pin(0, 0.5f, new(1.14f, 1.62f))
    ).Named("Hint");

    static ProfileSelectorView Carousel(IComponentContext scope)
    {
        var (launch, previous, next, face, name) = (new Button(), new Button(), new Button(), new Image(null, 1.42f * PotScale), new Label());
        var (avatarView, nameView) = (new ProfileAvatarView(face), new ProfileNameView(name));
        var selector = new ProfileSelectorView(launch, previous, next, avatarView, nameView);
        var flower = new SceneObject("Flower", 0, FlowerY, 1, scale: PotScale) { new Sprite(Pictures + "flower") }; // its stem is in the pot
        var reader = scope.Resolve<ScreenReader>();
        selector.onProfileSelected += id =>
        {
            flower.Punch(-0.12f, BloomSeconds);
            face.Owner.Punch(-0.4f, BloomSeconds);
            reader.Say(selector.Profiles[selector.GetProfileIndex(id)].name);
        };
        Stack(
            flower,
            new SceneObject("Plate", 0, PotY + 1.16f * PotScale, scale: PotScale) { new Sprite(Pictures + "name") },
            Picture(face).With(avatarView, new Button(launch.Click) { TakesFocus = false }, new CircleCollider(1.2f)).At(0, FlowerY),
            Paragraph(name, 0.44f, Colour.FromHex("6B4150")).With(nameView).Sized(2.6f, 0.62f).At(0, PotY + 1.16f * PotScale),
            PictureButton(launch, "ui/ui-play", 0.64f).Named("Play").Spoken("Quillfen.Spoken.Play").At(1.82f, -0.92f),
            PictureButton(previous, "ui/ui-arrow-left", 1.24f).Named("Previous").Spoken("Quillfen.Spoken.Previous").At(-3.06f, 0.14f),
            PictureButton(next, "ui/ui-arrow-right", 1.24f).Named("Next").Spoken("Quillfen.Spoken.Next").At(3.06f, 0.14f)
        ).Named("Carousel").Fading(selector).With(
            new ProfileSelectorController(scope.Resolve<ILoginAccessController>(), scope.Resolve<ISyncProfileManager>(), scope.Resolve<ProfileAvatarBundle>(), selector),
            new ProfileViewRefresherInstaller(scope, avatarView, nameView) { refreshOnSelected = true });
        return selector;
    }

    static Animator Forever(Clip clip) => new(new AnimatorState("Idle", clip));

    /// <summary>On narrow screens the plants stay outside instead of covering the friends.</summary>
    sealed class InCorner(int side) : Component
    {
        const float DesignedHalfWidth = 8.89f;

        protected override void OnFrame() => Owner.LocalPosition = new(side * Math.Max(DesignedHalfWidth, Camera.Main.HalfWidth), -5.3f, Owner.LocalPosition.Z);
    }
}
