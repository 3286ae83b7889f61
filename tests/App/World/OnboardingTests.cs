using Quillfen.Tallyvale.Core.Animation;
using Quillfen.Tallyvale.Core.UI;
using static Quillfen.Tallyvale.Core.ScTreasure;
using static Quillfen.Tallyvale.Tests.Child;

namespace Quillfen.Tallyvale.Tests;

public sealed class OnboardingTests : IDisposable
{
    readonly Child child = new();

    public void Dispose() => child.Dispose();

    static int FirstPrice => PriceOf(0, 0).m_Cost;
    static BkCounter Apples => BkCounterMgr.Of(Model.Apple);
    static Box Button => ButGoToMap.Inst!.Get<Sprite>()!.Bounds;
    static IEnumerable<StageChoice> Offered => Map.SubStages.Where(static area => area.Owner.GetBelow<MarketBubble>() != null).Select(static area => area.StageChoice).Order();

    void ComeToMap(int apples)
    {
        Apples.SetNb(6);
        child.GoTo(StageChoice.Map);
        Apples.SetNb(apples);
        child.Game.Run(3);
    }

    [Fact]
    public void The_way_to_the_map_is_neither_seen_nor_touched_before_the_sixth_apple_and_stays_once_it_was_used()
    {
        Apples.SetNb(5);
        child.Game.Tap(ButGoToMap.Inst!.Owner);
        Assert.Equal((0, false), (Button.Width, Transition.IsPlayingCloudsTransition));

        ComeToMap(apples: 0);
        child.GoTo(StageChoice.Apple);
        child.StartAgain();

        Assert.True(ButGoToMap.IsVisible && Button.Width > 1);
    }

    [Fact]
    public void The_first_visit_leads_into_the_cave_the_second_to_the_forest_and_the_third_anywhere()
    {
        ComeToMap(FirstPrice);
        var forest = Map.GetSubStage(StageChoice.Apple)!.Owner;
        var place = forest.Position;
        child.Game.Drag(new(-8, 0, 0), default);
        child.Game.Run(2);
        Assert.Equal((StageChoice.Map, place), (Shown, forest.Position));
        Assert.Equal([StageChoice.Diamond], Offered);

        child.WinDiamond();
        child.GoTo(StageChoice.Map);
        child.Game.Run(3);
        Assert.Equal([StageChoice.Apple], Offered);

        child.GoTo(StageChoice.Apple);
        child.GoTo(StageChoice.Map);
        Assert.Equal([StageChoice.Apple, StageChoice.Diamond], Offered);
    }

    [Theory]
    [InlineData(2, 0, true)]
    [InlineData(2, 2, false)]
    [InlineData(0, 0, false)]
    public void Only_a_child_who_cannot_have_the_first_diamond_may_leave_without_it(int missing, int gathered, bool mayLeave)
    {
        ComeToMap(FirstPrice - missing);
        Apples.AddNbUnknown(gathered, 0);
        child.GoTo(StageChoice.Diamond);

        child.Game.Drag(new(-3, 3.5f, 0), new(-30, 3.5f, 0));
        child.Game.Run(5);
        Assert.Equal((mayLeave, true), (ButGoToMap.IsVisible, Cave.IsCameraInPlayableArea));

        child.GoTo(StageChoice.Apple);
        Assert.Equal(mayLeave ? 0 : 1, Diamonds);
    }

    [Fact]
    public void A_rich_child_who_wins_all_six_in_its_first_visit_still_sees_the_desert_open()
    {
        ComeToMap(PriceOf(0, 5).m_Cost);
        child.GoTo(StageChoice.Diamond);
        Progress.achieved = 5;
        child.Game.Step(2);
        child.PayForDiamond();
        child.TakeDiamond();

        var gate = Map.GetSubStage(StageChoice.Stone)!.Gate!;
        child.Game.RunUntil(() => gate.State == MapGate.GateState.Shine, atMost: 25);
        Assert.Equal(StageChoice.Stone, Map.StageChoice);
        Assert.True(Camera.Main.View.Contains(gate.gate.Bounds.Max));

        child.GoTo(StageChoice.Stone);
    }

    [Fact]
    public void With_twice_the_price_in_the_forest_the_hand_shows_the_way_out()
    {
        var hints = TutoManager.Instance!;
        foreach (var hint in hints.NamedSteps)
            hint.SetUnderstood(true);
        Apples.SetNb(2 * FirstPrice - 1);
        child.Game.Run(30);
        Assert.True(hints.IsHandFree);

        Apples.SetNb(2 * FirstPrice);
        child.Game.RunUntil(() => hints.m_Hand.Active && Button.Contains(hints.m_Hand.Position.AsVector2()), atMost: 60);
    }
}
