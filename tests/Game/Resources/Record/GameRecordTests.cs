using Quillfen.Tallyvale.Core;
using Vexo.Persistence;

namespace Quillfen.Tallyvale.Tests;

public sealed class GameRecordTests : IDisposable
{
    readonly HeadlessGame game = new();
    readonly JsonSerializor files = new();

    public GameRecordTests() => GameRecordNames.Enter();

    public void Dispose()
    {
        game.Dispose();
        (BkCounterMgr.Inst, TutoGlobal.Inst) = (null, null);
    }

    [Fact]
    public void What_a_game_was_saved_with_it_goes_on_with()
    {
        var before = new LiveGame(game);
        before.Root.m_Logic.m_LastDate = Clock.LocalNow;
        before.Diamonds.save.level = 2;
        before.Diamonds.save.achieved = 3;
        before.Diamonds.save.state = DiamondProgressionManager.State.DealAgreed;
        before.Houses.save.houseSaves.Add(new() { name = "House2", state = HouseControllerState.BuildingGift, elementIndex = 3, ticks = 6_000_000_000, candies = 4 });
        before.Counters.GetCounter(Model.Bees)!.m_Logic.m_Nb = 12;
        before.Counters.GetCounter(Model.Apple)!.m_Logic.m_TotalUnknown = 23;
        before.Counters.GetCounter(Model.Apple)!.m_Logic.m_ANbUnknownPerColumn[1] = 2;
        before.Counters.MaxCashEverHeld = 4.5f;
        before.Onboarding.m_HasClickGoToMap = true;
        before.Onboarding.m_MapVisitCounter = 2;

        var record = new ProfileStatusManager.StatusInfo();
        record.ExportObjToData(before.Root);
        record.ExportObjToData(before.Root);
        before.Leave();
        record = Store(record);

        var after = new LiveGame(game);
        ScTresureExtension.ImportDataToObj(after.Root.m_Logic, record);
        Assert.Equal(before.Root.m_Logic.m_LastDate.ToUniversalTime(), after.Root.m_Logic.m_LastDate.ToUniversalTime());
        Assert.Equal((2, 3, DiamondProgressionManager.State.DealAgreed), (after.Diamonds.level, after.Diamonds.achieved, after.Diamonds.state));
        var house = Assert.Single(after.Houses.save.houseSaves);
        Assert.Equal(("House2", HouseControllerState.BuildingGift, 3, 6_000_000_000, 4), (house.name, house.state, house.elementIndex, house.ticks, house.candies));
        Assert.Equal(12, after.Counters.GetNbItem(Model.Bees));
        Assert.Equal([0, 2, 0, 0, 0, 0, 0, 0, 0, 0], after.Counters.GetCounter(Model.Apple)!.m_Logic.m_ANbUnknownPerColumn);
        Assert.Equal(23, after.Counters.GetCounter(Model.Apple)!.GetTotalUnknown());
        Assert.Equal(4.5f, after.Counters.MaxCashEverHeld);
        Assert.Equal((true, false, 2), (after.Onboarding.m_HasClickGoToMap, after.Onboarding.m_HasWonOneCoin, after.Onboarding.m_MapVisitCounter));
    }

    [Fact]
    public void What_a_stage_remembers_outlasts_a_game_without_it()
    {
        var record = new ProfileStatusManager.StatusInfo();
        record.SetScene("AppleStage", new AppleStage());
        ((PersistantData_AppleStage)record.GetSceneData("AppleStage")!).m_DataGeneratorMgr.m_LDataGenerator.Add(new() { m_Key = "Tree1" });

        record.ExportObjToData(new LiveGame(game).Root);

        var forest = (PersistantData_AppleStage)Store(record).GetSceneData("AppleStage")!;
        Assert.NotNull(forest.m_DataGeneratorMgr.GetItemData("Tree1"));
    }

    ProfileStatusManager.StatusInfo Store(ProfileStatusManager.StatusInfo record)
    {
        var content = new DataPersistenceObjectModel();
        content.GetData()[ProfileStatusManager.StorageKey] = record;
        return Read(files.Serialize(content));
    }

    ProfileStatusManager.StatusInfo Read(string file) =>
        (ProfileStatusManager.StatusInfo)files.Deserialize<DataPersistenceObjectModel>(file)!.GetData()[ProfileStatusManager.StorageKey]!;

    /// <summary>The objects of a game scene that remember something.</summary>
    sealed class LiveGame
    {
        public readonly ScTreasure Root = new();
        public readonly DiamondProgressionManager Diamonds = new();
        public readonly HouseProgressionManager Houses = new();
        public readonly BkCounterMgr Counters = new();
        public readonly TutoGlobal Onboarding = new();

        public LiveGame(HeadlessGame game)
        {
            game.Add(new("ScTreasure") { Root, Diamonds, Houses, new TutoManager { m_Hand = new("Hand") } });
            game.Step();
            for (var i = 0; i < Counters.m_ACounter.Length; i++)
                Counters.m_ACounter[i] = new() { m_NumTextMesh = new() };
        }

        public void Leave() => Root.Owner.DestroyNow();
    }
}
