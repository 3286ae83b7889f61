using static Quillfen.Tallyvale.Tests.HouseSteps;

namespace Quillfen.Tallyvale.Tests;

/// <summary>All that a child has at one moment, as the live game shows it: in its counters, on its way to them, and lying about.</summary>
sealed class Belongings
{
    readonly Dictionary<string, int> amounts = [];

    public static Belongings Now()
    {
        var all = new Belongings();
        for (var model = Model.Coin; model < Model.Diamond; model++)
            all.amounts[$"{model}"] = Of(model);
        all.amounts["Gold"] += MineChild.Mine.Played.GoldOnWall;
        all.amounts["Stone"] += StStage.Inst!.m_LMiniScene.Sum(static stretch => stretch?.LyingStones().Count ?? 0) + Packed(StToolMgr.Inst!);
        all.amounts["Apple"] += Packed(AppleToolManager.Inst!);
        var homes = HouseProgression.Table().ConvertAll(static house => Home(house.houseName));
        all.amounts["Candy"] += homes.Sum(static home => home.LyingCandies.Count());
        if (homes.Exists(static home => home.State == HouseControllerState.OpeningGift))
            all.amounts.Remove("Candy"); // more may be about to come out
        if (MineChild.Mine.Played.state == GoldSubStageState.Descending)
            all.amounts.Remove("Gold"); // the next wall is about to be filled
        return all;

        static int Packed(ToolManager tools) => tools.m_Packer!.Quantity + ApplePacker.Capacity * tools.m_Packer.LyingTens.Count();
    }

    /// <summary>What is in a counter, counted or not, and what a dealer still owes.</summary>
    public static int Of(Model model) => Child.Has(model) + BkCounterMgr.Of(model).owed.GetNb() + BkCounterMgr.Of(model).owed.GetTotalUnknown();

    /// <summary>Nothing has been lost since, and nothing doubled.</summary>
    public void AssertKept()
    {
        foreach (var (name, now) in Now().amounts)
            Assert.True(amounts.GetValueOrDefault(name, now) == now, $"{name}: {amounts.GetValueOrDefault(name)} have become {now}.");
    }
}
