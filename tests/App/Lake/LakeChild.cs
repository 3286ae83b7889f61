using static Quillfen.Tallyvale.FishGeneratorFisherman;
using static Quillfen.Tallyvale.GeneratorBase;

namespace Quillfen.Tallyvale.Tests;

/// <summary>What a child does at the lake, with real taps and drags. The lake must be shown, and the basket closed.</summary>
static class LakeChild
{
    public static List<FishGeneratorFisherman> Fishermen => [.. FishStage.Inst!.generatorManager!.m_LGenerator.Cast<FishGeneratorFisherman>()];

    /// <summary>Unwraps the gift if it is still there, and taps whoever calls until so many fish are in the counter.</summary>
    public static void CatchFish(this HeadlessGame game, int count)
    {
        var (counter, fishermen) = (BkCounterMgr.Of(Model.Fish), Fishermen);
        if (fishermen.Find(static one => one.m_Logic.m_State == State.InBox) is { } gift)
            game.TapFisherman(gift);
        for (var goal = counter.GetTotalUnknown() + count; counter.GetTotalUnknown() < goal;)
        {
            game.RunUntil(() => fishermen.Exists(Calls), atMost: 600);
            game.TapFisherman(fishermen.Find(Calls)!);
        }

        static bool Calls(FishGeneratorFisherman one) => one.m_FisherState == FisherState.ICanGetIt;
    }

    /// <summary>False when nobody is for sale, or he is too dear.</summary>
    public static bool BuyFisherman(this HeadlessGame game)
    {
        game.Step(2);
        if (Fishermen.Find(static one => one.m_Logic.m_State == State.Buyable) is not { } offer)
            return false;
        game.TapFisherman(offer);
        game.RunUntil(() => !offer.IsBeingPaid);
        return offer.m_Logic.m_State == State.Opened;
    }

    public static void TapFisherman(this HeadlessGame game, FishGeneratorFisherman fisherman)
    {
        game.LookAt(fisherman);
        game.Tap(fisherman.Owner.Position + Vector3.UnitY / 2);
    }

    /// <summary>Pulls the lake along until he is in a narrow window too.</summary>
    public static void LookAt(this HeadlessGame game, FishGeneratorFisherman fisherman)
    {
        for (var pulls = 0; Math.Abs(Aside()) > 6; pulls++)
        {
            Assert.True(pulls < 30, $"{fisherman} cannot be brought into view.");
            var sky = Camera.Main.Owner.Position + new Vector3(0, 3, 0);
            game.Drag(sky, sky - new Vector3(3 * Math.Sign(Aside()), 0, 0), seconds: 0.5);
            game.Run(0.5);
        }

        float Aside() => fisherman.Owner.Position.X - Camera.Main.Owner.Position.X;
    }
}
