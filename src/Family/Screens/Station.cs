using static Zumlo.Family.FamilyLook;

namespace Zumlo.Family;

/// <summary>Where a family's train waits: behind the start, the gate and the sign-in.</summary>
public static class Station
{
    const string Vale = "screens/menu/menu-", Pictures = "family/login/";
    const float Rail = -3.7f, BehindAllScreens = 50;

    public static SceneObject Landscape() => FullScreen(
        Drawing(Vale + "1-sky"),
        Drawing(Vale + "2-mountains"),
        Drawing(Vale + "3-vale"),
        Drawing(Pictures + "login-station"),
        Drawing(Pictures + "login-coupling", -2.35f, Rail),
        Drawing(Pictures + "login-coupling", 2.35f, Rail),
        Drawing(Pictures + "login-truck", -4.48f, Rail, 1.02f),
        Drawing(Pictures + "login-engine", 5.08f, Rail, 1.02f).Holding(Puff(0), Puff(1), Puff(2)),
        Drawing(Pictures + "login-car-parent", 0, Rail, 1.12f).Holding(Badge("cherry", -0.8f), Badge("lemon", 0), Badge("plum", 0.8f)),
        new SceneObject("Stationmaster", -5.7f, -4.75f) { new FlipBook("Station: Stationmaster", 4) }
    ).Named("Station").With(new ControlGroup { Alpha = 0 }, new Dawning()).AtDepth(BehindAllScreens);

    /// <summary>The vale alone, over everything else. The game's name stands where the main menu has it.</summary>
    public static SceneObject Cover() => FullScreen(
        Drawing(Vale + "1-sky"),
        Drawing(Vale + "2-mountains"),
        Drawing(Vale + "3-vale"),
        Drawing(Vale + "title", 0, 2.14f, 0.94f),
        Drawing(Vale + "4-hill"),
        Busy(1.8f).At(0, -1.9f)
    ).Named("Cover").With(new Modal { Level = ModalLevel.Cover });

    /// <summary>A sign on two ropes, with a line in large letters and one in small ones, in either order.</summary>
    public static SceneObject Sign(params SceneObject[] lines) => Stack(
        Drawing(Pictures + "login-rope", -3.5f, 0.8f),
        Drawing(Pictures + "login-rope", 3.5f, 0.8f),
        Column(lines).Gap(0.02f).Gather(0.5f).With(new Panel(Pictures + "login-sign", 66, air: 0.2f)).Pad(new(0.6f, 0.3f)).Sized(9.8f, 1.9f).At(0, 0)
    ).Named("Sign").At(0, 3.6f);

    public static SceneObject Headline(Caption words) => Paragraph(words, 0.54f, Wood).High(0.7f);

    /// <summary>Buttons on the grass before the train.</summary>
    public static SceneObject Platform(params SceneObject[] things) => Row(things).Named("Platform").Gap(0.4f).Sized(9.6f, 1).At(0, -4.38f);

    static SceneObject Badge(string fruit, float x) => Drawing($"{Art}avatar-{fruit}", x, 1.28f, 0.42f);

    static SceneObject Puff(int number) => Drawing($"{Pictures}login-steam-{1 + number % 2}").With(new Rising(number / 3f));

    /// <summary>It is the first picture of a start, and must not come up in pieces.</summary>
    sealed class Dawning : Component
    {
        protected override void OnStarted() => this.Run(async token =>
        {
            await World.Pictures.Ready(Owner, token);
            await Get<ControlGroup>()!.FadeTo(1, 0.25f);
        });
    }

    sealed class Rising(float headStart) : Component
    {
        const float Seconds = 3.2f;

        static readonly Vector2 funnel = new(1.82f, 4.5f), drift = new(-1.5f, 1.7f);

        protected override void OnFrame()
        {
            var age = (float)((Clock.Time / Seconds + headStart) % 1);
            Owner.LocalPosition = new(funnel + new Vector2(age * age, age) * drift, Owner.LocalPosition.Z);
            Owner.LocalScale = new(new Vector2(0.45f + 0.55f * age), 1);
            Get<Sprite>()!.Colour = Colour.White.WithAlpha(Math.Min(8 * age, 1 - age * age));
        }
    }
}
