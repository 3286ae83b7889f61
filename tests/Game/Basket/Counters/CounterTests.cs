/*
 * Checks the counters at the edge of the screen: their numbers and limits, which of them are
 * visible and where, and the flights of items to and from them. A counter keeps counted items
 * apart from gathered ones that still wait, the latter by decimal column. Tests change counters
 * directly or through the manager, then step the game where something has to be drawn or moved.
 * The scene is made anew for each test, since xUnit creates an instance per test case.
 */
using System.Numerics;
using Quillfen.Tallyvale.Core;
using Vexo.Persistence;

namespace Quillfen.Tallyvale.Tests;

public sealed class CounterTests : IDisposable
{
    readonly CounterGame scene = new();

    public void Dispose() => scene.Dispose();

    HeadlessGame Game => scene.Game;
    static BkCounterMgr Counters => BkCounterMgr.Inst!;
    static BkCounter Fish => BkCounterMgr.Of(Model.Fish);

    /// <summary>The visible counters from the top down.</summary>
    static string Column() => string.Join(", ", Counters.m_ACounter
        .Where(static counter => counter!.m_IsVisible)
        .OrderByDescending(static counter => counter!.Owner.Position.Y)
        .Select(static counter => FormattableString.Invariant($"{counter!.m_Model!.m_ModelName} {counter.Owner.Position.Y:0.0}")));

    static void Show(params Model[] models) => Array.ForEach(models, static model => Counters.SetCounterVisible(model, true));

    [Fact]
    public void A_counter_never_shows_less_than_nothing()
    {
        Fish.SetNb(3);
        Assert.Equal("3", Fish.m_NumTextMesh!.Text);
        Fish.AddNb(-8);
        // 3 - 8 would be -5; both the number and its text stop at 0.
        Assert.Equal((0, "0"), (Fish.GetNb(), Fish.m_NumTextMesh.Text));

        Fish.SetNb(3);
        Counters.SetCounter(Model.Fish, new() { m_Nb = -5 });
        Assert.Equal((0, "0"), (Fish.GetNb(), Fish.m_NumTextMesh.Text));
    }

    [Fact]
    public void Whoever_owns_as_much_as_a_save_can_hold_gets_no_more_and_keeps_it()
    {
        Fish.SetNb(99_999_990);
        Fish.AddNbUnknown(7, 0);
        // One in column 1 is worth 10. With 99,999,990 counted and 7 waiting only 2 more fit below
        // 99,999,999, so it is refused whole and the total stays at 7.
        Fish.AddNbUnknown(1, 1);
        Fish.owed.AddNbUnknown(5, 0);
        Assert.Equal((99_999_990, 7), (Fish.GetNb(), Fish.GetTotalUnknown()));

        var saved = new PersistantData_BkCounter();
        saved.ExportObjToData(Fish);
        Assert.Empty(RecordCheck.Mend(saved).Findings);
        // The save adds what is owed to what waits, but only as far as there is room: 7 + 5
        // becomes 9.
        Assert.Equal((99_999_990, 9), (saved.GetNb(), saved.GetTotalUnknown()));

        // Counted items are cut off at the limit instead of being refused: 100,000,000 becomes
        // 99,999,999.
        Fish.AddNb(10);
        saved.ExportObjToData(Fish);
        Assert.Empty(RecordCheck.Mend(saved).Findings);
        Assert.Equal((99_999_999, "99999999"), (saved.GetNb(), Fish.m_NumTextMesh!.Text));
    }

    [Fact]
    public void The_plus_shows_while_gathered_items_wait_and_the_basket_is_closed()
    {
        Show(Model.Fish);
        Assert.False(ShowsPlus());
        Fish.AddNbUnknown(3, 2);
        // Three in column 2 are worth 300. They wait apart, so the number shown is still 0.
        Assert.Equal((300, 3, "0"), (Fish.GetTotalUnknown(), Fish.GetNbUnknownInColumn(2), Fish.m_NumTextMesh!.Text));
        Assert.True(ShowsPlus());
        BkBasket.Inst!.m_IsOpen = true;
        Assert.False(ShowsPlus());
        BkBasket.Inst.m_IsOpen = false;
        Fish.ClearNbUnknown();
        Assert.False(ShowsPlus());

        bool ShowsPlus()
        {
            // The plus follows the state while the game runs, so it can be asked for only after
            // some frames.
            Game.Step(2);
            return Fish.m_NumUnknowImg!.IsInView;
        }
    }

    [Fact]
    public void Visible_counters_stand_without_gaps_below_the_diamonds_and_lower_on_the_map()
    {
        Show(Model.Fish, Model.Apple);
        // The order is fixed and does not follow the calls: Fish was shown first but stands
        // second. Places are 1.2 apart.
        Assert.Equal("Apple 4.0, Fish 2.8", Column());
        Show(Model.Diamond);
        Assert.Equal("Diamond 4.0, Apple 2.8, Fish 1.6", Column());

        BkCounterMgr.Of(Model.Bees).AddNbUnknown(1, 0);
        BkCounterMgr.Of(Model.Candy).SetNb(2);
        Fish.SetNb(2);
        scene.Root.SetCurrentStage(ScTreasure.StageChoice.Map);
        // On the map a counter appears if it has anything, counted or waiting, and the highest
        // place stays free. Fish has 2 and yet is missing.
        Assert.Equal("Bees 2.8, Candy 1.6", Column());
    }

    [Fact]
    public void What_a_push_has_hidden_comes_back_with_the_pop_unless_it_was_hidden_meanwhile()
    {
        Show(Model.Apple, Model.Fish);
        Counters.PushHideAllCounters();
        // Showing a counter during the push has no effect yet; hiding one is remembered, so Apple
        // stays away after the pop.
        Show(Model.Fish);
        Counters.SetCounterVisible(Model.Apple, false);
        Assert.Equal("", Column());

        Counters.PopHideAllCounters();
        Assert.Equal("Fish 4.0", Column());
        Assert.False(Counters.HasPushCounters());
    }

    [Theory]
    [InlineData(960, 7)]
    [InlineData(1280, 1234)]
    [InlineData(1680, 12345678)]
    public void In_every_window_the_card_lies_at_the_left_edge_and_holds_its_number(int width, int number)
    {
        Show(Model.Fish);
        Fish.SetNb(number);
        Game.World.Screen.Resize(width, 720);
        Game.Step(2);

        var (card, digits) = (Fish.m_BackgroundOFF!.Bounds, Fish.m_NumTextMesh!.Bounds);
        Assert.InRange(card.Min.X - Camera.Main.View.Min.X, 0, 0.2f);
        Assert.True(card.Contains(digits.Min) && card.Contains(digits.Max));
        // The touch box must reach the left part of the card too, not just the digits.
        Assert.Same(Fish.touchBox, Game.World.Physics.Hit(card.Centre - new Vector2(0.9f, 0)));
    }

    [Fact]
    public void Gathered_items_count_at_once_and_only_once_and_find_their_counter_while_the_camera_moves()
    {
        var items = Enumerable.Range(0, 10).Select(x => scene.Item(Model.Fish, column: 1, x: x)).ToList();
        items.ForEach(static item => item.SendToBasket());
        items[0].SendToBasket();
        // Ten items of column 1 make 100 before any has arrived. The second call for the first
        // item adds nothing, and the ten share one sound.
        Assert.Equal((100, 1), (Fish.GetTotalUnknown(), scene.Sounding("MoveToCounter3")));

        // Moves the target while the items are on their way; they must end at the counter's new
        // place, not at the one they set out for.
        Camera.Main.Owner.Position += new Vector3(6, 0, 0);
        Game.Run(0.6);

        Assert.Empty(scene.Ground.Children);
        Assert.Equal(0, Vector3.Distance(Fish.Owner.Position, items[9].m_Pos), 0.01f);
        Assert.Equal((100, true, 0), (Fish.GetTotalUnknown(), Fish.IsBouncing(), BkBasket.Inst!.MActionManager.GetNbAction()));
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void A_payment_is_only_a_show_and_leaves_nothing_behind(bool aborted)
    {
        Fish.SetNb(9);
        var payment = Fish.CreateActionPay(4, scene.Ground);
        BkBasket.Inst!.MActionManager.Add(payment);
        Game.Run(0.3);
        // Four fish are on their way as a picture of the price; the count of 9 is not touched at
        // any point.
        Assert.Equal(4, scene.Ground.GetAllBelow<FishItem>().Count);

        if (aborted)
            payment.Abort();
        // After an abort the fish must be gone almost at once, otherwise when the show has run its
        // course.
        Game.Run(aborted ? 0.05 : 1);

        Assert.Empty(scene.Ground.Children);
        Assert.Equal((9, 0), (Fish.GetNb(), BkBasket.Inst.MActionManager.GetNbAction()));
    }
}
