/*
 * Measures how much of the things and cards on the board can be seen, in several window sizes. The
 * main test plays whole sums while things are dropped at random, and calls AssertAllSeen before
 * and after such a drop. The others look at single arrangements: rows of five, a full machine, and
 * the cards beside sign and counter. Outline turns a picture into a flat box, on which the checks
 * for overlap rest.
 */
using Quillfen.Tallyvale.Utilities;
using static Quillfen.Tallyvale.BkBasket;
using static Quillfen.Tallyvale.Tests.Pupil;

namespace Quillfen.Tallyvale.Tests;

/// <summary>What lies on the board can be seen and counted.</summary>
public sealed class CountableTests : BasketGame
{
    static IEnumerable<BkTransfo2> Machines => Basket.GetLevel().m_TransfoMgr.m_LTransformer;

    [Theory]
    [InlineData(960, Model.Apple)]
    [InlineData(1280, Model.Apple)]
    [InlineData(960, Model.Fish)]
    [InlineData(1280, Model.Stone)]
    public void However_sloppily_things_are_let_go_three_quarters_of_each_are_seen(int width, Model model)
    {
        Game.World.Screen.Resize(width, 720);
        Basket.SetCurrentModel(model);
        // The seed comes from the row, so a failure can be repeated. Besides four fixed sums there
        // are five with first numbers of up to one to five digits, and a price is at most as high
        // as what is held.
        var (random, counter) = (new Random(width + (int)model), BkCounterMgr.Of(model));
        (int First, int Second)[] sums =
        [
            (0, 19), (1003, -5), (54321, -12345), (99_989, -9_999),
            .. Enumerable.Range(1, 5).Select(digits => random.Next((int)Math.Pow(10, digits) / 2) + 1).Select(first => (first, random.Next(2) == 0 ? random.Next(1, 20) : -random.Next(1, first + 1))),
        ];
        foreach (var (first, second) in sums)
        {
            counter.SetNb(first);
            // A negative second number is a price, so nothing is gathered then.
            counter.AddNbUnknown(Math.Max(0, second), 0);
            if (second < 0)
                Inst!.OpenForSubstraction(VisuMode.ShowElt, GuideMode.FullyGuided, new() { m_Cost = -second, m_ModelNameCost = model }, null);
            else
                Inst!.OpenForAddition(VisuMode.ShowElt, GuideMode.FullyGuided, null);
            Game.Run(4);
            while (Basket.IsAsking)
            {
                AssertAllSeen();
                var column = random.Next(Trays.m_NbColumn);
                // Things are left alone while the tutor traces, and an empty column has nothing to
                // pick up.
                if (!Basket.IsTracing && Loose(column).Any())
                {
                    Child.Gather(column, random.Next(1, 11));
                    // Anywhere in the lower 70 % of the view, whether or not something can be
                    // dropped there.
                    Child.Drop(Camera.Main.ViewportToWorld(new(random.NextSingle(), 0.7f * random.NextSingle())));
                    AssertAllSeen();
                }
                // The proper step that brings the sum forward; without it careless drops alone
                // might never end the loop.
                Child.TakeStep();
                Game.Run(0.6);
            }
            Child.WaitUntilClosed();
            // The careless drops must not have changed the result either.
            Assert.Equal(first + second, counter.GetNb());
        }
    }

    [Fact]
    public void A_borrowed_ten_lies_as_two_rows_of_five_above_what_was_there()
    {
        Open(23, -5);

        Child.TakeStep();
        Child.Trace();
        Game.Run(1);

        // 23 - 5 leaves 3 loose units, and the borrowed ten makes 13. Grouped by height from the
        // top down that gives 5, 5 and 3.
        Assert.Equal([5, 5, 3], Loose(0).CountBy(static item => item.GetPos().Y).OrderByDescending(static row => row.Key).Select(static row => row.Value));
    }

    [Fact]
    public void In_narrow_columns_the_fives_stand_upright_so_that_things_stay_large()
    {
        Game.World.Screen.Resize(960, 720);
        Open(54_323, -5);

        Child.TakeStep();
        Child.Trace();
        Game.Run(1);

        // Five digits in a narrow window: the same 13 things are grouped by X here, from left to
        // right.
        Assert.Equal([5, 5, 3], Loose(0).CountBy(static item => item.GetPos().X).OrderBy(static row => row.Key).Select(static row => row.Value));
        Assert.All(Loose(0), static item => Assert.True(Outline(item.Owner.Child("Picture")).Height > 0.42f));
    }

    [Fact]
    public void Nine_things_in_a_machine_stand_side_by_side()
    {
        Open(9, 1);
        Child.Gather(0, 9);
        Child.Drop(Machine(0).GetPos());

        Assert.Equal(9, Machine(0).m_LItem.Count);
        AssertAllSeen();
    }

    [Theory]
    [InlineData(960, 57, 68)]
    [InlineData(960, 57_899, 6_888)]
    [InlineData(1280, 57_899, 6_888)]
    public void Carries_sign_and_counter_cover_no_digit_and_the_counter_stays_whole_while_it_hops(int width, int first, int second)
    {
        Game.World.Screen.Resize(width, 720);
        Basket.m_CounterMgr.SetCounterVisible(Model.Apple, true);
        Open(first, second, VisuMode.ShowCard);
        // Stops before the last chest, when the board is as full of cards as it gets without
        // closing.
        while (Basket.GetNbLetterDrawned() < Trays.m_NbColumn - 1)
            Child.TakeStep();

        var cards = Basket.Created.GetAllBelow<Card>().ConvertAll(static card => Outline(card.Owner.FindAnywhere("Paper")!));
        var card = Apples.m_BackgroundON!;
        Box[] things = [.. cards, card.Bounds, Outline(Basket.m_SignPlus)];
        // A box touches itself, so exactly one hit means that it touches no other.
        Assert.All(things, thing => Assert.Single(things, thing.Touches));

        Child.Write(Trays.GetChest(Trays.m_NbColumn - 1), Trays.GetChest(Trays.m_NbColumn - 1).m_GoalValue);
        // The last digit closes the basket. The check runs again and again until closing is over,
        // since the counter hops meanwhile; 0.05 at either side is tolerated.
        Game.RunUntil(() =>
        {
            Assert.True(Camera.Main.View.Min.X <= card.Bounds.Min.X + 0.05f && card.Bounds.Max.X - 0.05f <= Camera.Main.View.Max.X);
            return !Basket.m_IsOpen && !Basket.m_IsClosing;
        });
    }

    static void AssertAllSeen()
    {
        // Settled chests are left out, as their things no longer need to be counted.
        var onTrays = Trays.m_LTray.Where(static tray => tray is not BkTrayChest { IsSettled: true }).SelectMany(static tray => tray.itemManager.items);
        var items = onTrays.Concat(Machines.SelectMany(static machine => machine.m_LItem)).Where(static item => item.Owner.Active).ToList();
        var outlines = items.ToDictionary(static item => item, static item => Outline(item.Owner.Find("Picture")!));
        foreach (var (item, outline) in outlines)
        {
            // Things at the same depth are taken to cover each other, because which one is drawn
            // on top is not known here.
            var covers = items.Where(other => other != item && other.GetPos().Z <= item.GetPos().Z).Select(other => outlines[other]).ToList();
            // A machine also hides what lies on the trays, unless it has been traced on already.
            if (onTrays.Contains(item))
                covers.AddRange(Machines.Where(static machine => !machine.isTracedOn).Select(static machine => Box.Around(machine.GetPos().AsVector2(), new(2.5f * machine.m_GO.Scale.X))));
            // A grid of ten by ten points at the centres of its cells: point 0 lies at 5 % and
            // point 99 at 95 % of both sides. With a hundred points the count is the percentage.
            var hidden = Enumerable.Range(0, 100).Select(i => outline.Min + outline.Size * new Vector2(i % 10 + 0.5f, i / 10 + 0.5f) / 10)
                .Count(point => covers.Exists(cover => cover.Contains(point)));
            Assert.True(hidden <= 25, $"{hidden} % of {item.Owner.Name} at {item.GetLocalPos()} are hidden.");
        }
    }

    static Box Outline(SceneObject thing) => Box.Around(thing.BoundsRender().Centre.AsVector2(), thing.BoundsRender().Size.AsVector2());
}
