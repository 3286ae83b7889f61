using System.Numerics;
using Quillfen.Tallyvale.Localization;
using Quillfen.Tallyvale.Utilities;

namespace Quillfen.Tallyvale.Tests;

/// <summary>A parent opens the window behind the gate, with the mouse.</summary>
public sealed class ParentsZoneTests : IDisposable
{
    readonly string folder = Directory.CreateTempSubdirectory("parents-").FullName;
    readonly GameRun run;
    readonly SceneObject zone;

    public ParentsZoneTests()
    {
        run = new(folder);
        zone = Game.World.Scenes.Active.Roots.Single(static root => root.Name == "ParentsZone");
        Open();
    }

    HeadlessGame Game => run.Game;
    AgeGatePopUpNum Gate => Game.World.Scenes.Find<AgeGatePopUpNum>()!;
    MenuBubble Menu => Game.World.Scenes.Find<MenuBubble>()!;
    SceneObject Flag => Menu.m_LBubble.Find(static bubble => bubble.Owner.Name == "Language")!.Owner;
    AddPannel Carousel => zone.GetBelow<AddPannel>()!;
    string OpenPage => zone.Get<Pn_ParentZone>()!.m_lBT.Single(static tab => tab.m_Page.IsActiveInScene).m_Page.Name;

    public void Dispose()
    {
        run.Dispose();
        Directory.Delete(folder, true);
    }

    void Open()
    {
        Game.Tap(Menu.m_BblParents.Owner);
        Assert.False(zone.Active);
        PassGate();
    }

    void PassGate()
    {
        Game.Run(1);
        foreach (var digit in new[] { Gate.m_TestX, Gate.m_TestY })
            Game.Tap(Gate.m_LBT[digit - 1].Owner);
        Game.Run(1);
    }

    void Tap(string path)
    {
        Game.Tap(zone.Child($"Panel/{path}"));
        Game.Step(2);
    }

    [Fact]
    public void Escape_leads_from_the_games_to_the_first_tab_and_then_out_and_the_window_opens_again_at_the_first_tab()
    {
        Tap("bouton2");
        Assert.Equal("Onglet2", OpenPage);
        Game.Strike(Key.Escape);
        Assert.Equal("Onglet1", OpenPage);
        Tap("bouton2");
        Tap("bouton3");
        Assert.Contains(Game.Texts(), static text => text.Contains("CC BY 3.0"));
        Game.Strike(Key.Escape);
        Assert.False(zone.Active);

        Open();
        Assert.Equal("Onglet1", OpenPage);
        Assert.Equal([true, false, false], zone.Get<Pn_ParentZone>()!.m_lBT.Select(static tab => tab.Owner.Child("Open").Active));
        Tap("Close");
        Assert.False(zone.Active);
    }

    [Fact]
    public void Escape_closes_the_gate_before_the_store_and_also_leads_back_from_the_page_behind_it()
    {
        Tap("bouton2");
        Game.Tap(Carousel.m_Current!.m_Root.Child("Store"));
        Game.Run(1);
        Assert.True(Gate.IsOpened);

        Game.Strike(Key.Escape);

        Assert.Equal((false, true, "Onglet1"), (Gate.IsOpened, zone.Active, OpenPage));
    }

    [Fact]
    public void Whoever_knows_the_window_can_close_it_at_once()
    {
        Game.Strike(Key.Escape);
        var languages = Game.World.Scenes.FindObject("Languages")!;
        Game.Tap(Flag);
        Assert.True(languages.Active);

        Game.Tap(languages.Child("Panel/Close"));

        Assert.False(languages.Active);
    }

    [Fact]
    public void Whoever_taps_on_the_curtain_before_the_menu_opens_no_gate_behind_it()
    {
        Game.Strike(Key.Escape);
        ScLoading.LoadLevel(SceneNames.MainMenu);
        Game.RunUntil(() => Game.World.Scenes.Find<GOLoader>() is { m_IsFadingOut: true });

        while (Game.World.Scenes.Find<GOLoader>() != null)
            Game.Tap(Menu.m_BblParents.Owner);
        Game.Run(1);

        Assert.False(Gate.IsOpened);
    }

    [Theory]
    [InlineData(null, 0.1)]
    [InlineData(null, 0.3)]
    [InlineData(1, 0.2)]
    public void The_second_tap_of_a_double_click_is_not_for_what_the_first_has_opened(int? finger, double pause)
    {
        Game.Finger = finger;
        Game.Strike(Key.Escape);
        var preferences = ProfileContextManager.Instance!.AppPrefManager;
        preferences.SetCurrentLanguage(TextManager.Language.Norwegian, TextManager.SubLanguage.None);
        DoubleClick(Flag);
        Assert.Equal((true, TextManager.SubLanguage.None), (Game.World.Scenes.FindObject("Languages")!.Active, preferences.CurrentSubLanguage));

        Game.Strike(Key.Escape);
        DoubleClick(Menu.m_BblParents.Owner);
        PassGate();
        Assert.True(zone.Active);

        void DoubleClick(SceneObject bubble)
        {
            var place = bubble.Position;
            Game.Tap(place);
            Game.Run(pause);
            Game.Tap(place);
            Game.Run(1);
        }
    }

    [Theory]
    [InlineData(0)]
    [InlineData(6)]
    [InlineData(14)]
    [InlineData(17)]
    public void However_quick_the_taps_the_panels_end_where_slow_taps_leave_them(int framesBetween)
    {
        Tap("bouton2");
        var slow = Turn(40);
        Assert.Equal("Sailshape", Carousel.m_Current!.Owner.Name);
        Assert.Equal(["OwlAndNoon", "Crumblewick"], Carousel.m_LBtAddLeft.Select(static panel => panel.Owner.Name));
        Assert.Equal([4.28f, 2.12f, -0.44f, -3], slow.Select(static panel => panel.Y));
        Assert.Equal([false, false, true, false], slow.Select(static panel => panel.Offers));

        Assert.Equal(slow, Turn(framesBetween));

        // Against both ends, so that it does not matter where it begins.
        List<(float Y, float Tilt, float Alpha, bool Offers)> Turn(int pause)
        {
            foreach (var arrow in "uuuuddudddu")
            {
                Game.Tap(arrow == 'u' ? Carousel.m_BTLeft : Carousel.m_BTRight);
                Game.Step(pause);
            }
            Game.Run(1);
            return [.. Carousel.m_LBtAdd.Select(static panel => (MathF.Round(panel.Owner.Position.Y, 2), panel.Owner.LocalAngles.X,
                MathF.Round(panel.Get<Sprite>()!.Alpha, 2), panel.m_Root.Child("Store").Active))];
        }
    }

    [Fact]
    public void A_swipe_turns_one_panel_and_only_a_tap_and_the_gate_lead_to_the_store()
    {
        Tap("bouton2");
        foreach (var (from, way, reached) in new (Vector3, Vector3, string)[]
        {
            (new(2, -2, 0), new(0, 4, 0), "OwlAndNoon"),
            (Carousel.m_BTLeft.Position, new(-2, 0, 0), "Sailshape"),
            (Carousel.m_Current!.m_Root.Child("Store").Position, new(0, -0.3f, 0), "OwlAndNoon"),
        })
        {
            Game.Drag(from, from + way, 1);
            Game.Run(0.5);
            Assert.Equal((reached, false), (Carousel.m_Current!.Owner.Name, Gate.IsOpened));
        }

        Game.Tap(Carousel.m_Current.m_Root.Child("Store"));
        Assert.Equal("BuyAppOwlAndNoon", Gate.m_GA_CallingButton);
        Assert.Empty(Game.OpenedPages);
        PassGate();
        Tap("Rate");
        Assert.Equal([BuildEnv.MakersPage, BuildEnv.MakersPage], Game.OpenedPages);
    }

    [Fact]
    public void A_game_that_the_store_lacks_is_left_out()
    {
        Game.World.Application.Platform = Platform.Android;
        zone.GetBelow<BT_BuyApp>(includeInactive: true)!.m_AppConf.m_AppIdAndroid = "";
        Tap("bouton2");
        Assert.Equal(("OwlAndNoon", 2), (Carousel.m_Current!.Owner.Name, Carousel.m_LBtAddRight.Count));
    }

    [Fact]
    public void The_texts_fit_in_every_language()
    {
        foreach (var language in Enum.GetValues<TextManager.Language>())
        {
            Tap("bouton1");
            Tap($"Onglet1/{language}/Place/Flag");
            foreach (var tab in new[] { "bouton2", "bouton3" })
            {
                Tap(tab);
                Assert.Empty(Game.Misfits());
            }
        }
    }
}
