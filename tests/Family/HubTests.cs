using System.Numerics;

namespace Quillfen.Tallyvale.Tests;

public sealed class HubTests : IDisposable
{
    readonly Household home = new(scene: FamilyScenes.AppsHub);

    public HubTests() => Game.Run(0.2);

    HeadlessGame Game => home.Game;
    List<RadialCarouselItem> Islands => Game.World.Scenes.FindAll<RadialCarouselItem>();
    string Upright => Islands.Single(static island => Math.Abs(MathF.IEEERemainder(island.Owner.LocalAngles.Z, 360)) < 0.01f).Owner.Name;

    public void Dispose() => home.Dispose();

    [Theory]
    [InlineData(960)]
    [InlineData(1280)]
    [InlineData(1680)]
    public void A_tap_on_a_neighbour_brings_it_to_the_middle_and_a_second_one_leads_past_the_gate_to_its_page(int width)
    {
        Game.World.Screen.Resize(width, 720);
        Game.Run(0.1);
        Assert.Equal([false, true, true, true, true], Islands.Select(static island => island.present.Active));

        Game.Tap(Islands[1].present);
        Game.Run(1);
        Assert.Equal("crumblewick", Upright);
        Assert.DoesNotContain("For grown-ups", Game.Texts());

        Game.Tap(Islands[1].playButton);
        home.WaitForText("For grown-ups");
        Assert.Empty(Game.OpenedPages);
        Game.Type("1985");
        Game.Run(0.1);
        Assert.Single(Game.OpenedPages);
    }

    [Theory]
    [InlineData("item_0", SceneNames.MainMenu)]
    [InlineData("Back", SceneNames.MainMenu)]
    [InlineData("Settings", FamilyScenes.GameMenu)]
    public void The_own_island_and_the_corner_buttons_lead_out(string button, string scene)
    {
        Game.Click(button);

        home.WaitForScene(scene);
        Assert.Empty(Game.OpenedPages);
    }

    [Fact]
    public void An_island_turns_and_its_name_shrinks_and_sinks_as_its_cell_slides()
    {
        var island = Islands[0];
        var (top, size) = (island.logo.LocalPosition.Y, island.logo.LocalScale.X);
        Game.World.Screen.Resize((int)(100 * RadialCarouselItem.ReferenceWidth), 1000);

        Game.Press(new(2, 0, 0));
        Game.MoveTo(new(-1.5f, 0, 0));
        Game.Step(2);

        Assert.Equal(3.5f * 1.3f, island.Owner.LocalAngles.Z, 0.02f);
        Assert.Equal(size / 2, island.logo.LocalScale.X, 0.01f);
        Assert.Equal(top - 2, island.logo.LocalPosition.Y, 0.01f);
        Assert.Equal(0, Islands[2].playButton.LocalScale.X);
    }

    [Theory]
    [InlineData("slow pull", "tallyvale")]
    [InlineData("flick", "crumblewick")]
    [InlineData("finger", "crumblewick")]
    [InlineData("wheel", "crumblewick")]
    [InlineData("key", "crumblewick")]
    public void The_wheel_rolls_on_and_comes_to_rest_with_an_island_on_top(string hand, string island)
    {
        var input = Game.World.Input;
        Game.MoveTo(default);
        if (hand is "slow pull" or "flick")
            Game.Drag(new(1.5f, 0, 0), new(-1.5f, 0, 0), hand == "flick" ? 0.15 : 2);
        else if (hand == "wheel")
            input.TurnWheel(-1);
        else if (hand == "key")
            Game.Strike(Key.Right);
        else
            for (var i = 0; i <= 10; i++)
            {
                input.ReportTouch(1, i switch { 0 => TouchPhase.Began, 10 => TouchPhase.Ended, _ => TouchPhase.Moved }, new Vector2(740 - 22 * i, 360));
                Game.Step();
            }
        Game.Run(1.5);

        Assert.Equal(island, Upright);
        Assert.Equal(FamilyScenes.AppsHub, home.Shown);
    }

    [Fact]
    public void Clouds_that_have_left_come_back_from_the_other_side()
    {
        var (drifting, circling) = (Game.World.Scenes.Find<LinearCloud>()!.Owner, Game.World.Scenes.Find<RadialCloud>()!);
        (drifting.LocalPosition, circling.Owner.LocalAngles) = (new(-18, 0, 0), new(0, 0, circling.offscreenAngle + 0.5f));

        Game.Step();

        Assert.Equal(10 * 16f / 9, drifting.LocalPosition.X, 0.01f);
        Assert.Equal(-circling.offscreenAngle, MathF.IEEERemainder(circling.Owner.LocalAngles.Z, 360), 0.01f);
    }

    [Theory]
    [InlineData(2, false)]
    [InlineData(3, true)]
    public void The_planet_opens_the_hub_for_a_family_that_has_played_often_enough(int sessions, bool isShown)
    {
        (home.Manager.Settings.sessionsBeforeShowingAppsHub, home.Manager.Session.Data.sessionCount) = (2, sessions);
        Game.Load(Household.EmptyScene);
        var planet = Game.Add(Layouts.FullScreen(new ZumloFamilyAppsHubButton().Build())).Child("AppsHubButton/PlanetPivot/Planet");
        Game.Step();

        Assert.Equal(isShown, planet.Active);
        Game.Tap(planet);
        Game.Run(1);
        Assert.Equal(isShown, home.Shown == FamilyScenes.AppsHub);
    }
}
