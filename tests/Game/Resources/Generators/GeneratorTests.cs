using static Quillfen.Tallyvale.GeneratorBase;

namespace Quillfen.Tallyvale.Tests;

public sealed class GeneratorTests
{
    [Theory]
    [InlineData("\n")]
    [InlineData("\r\n")]
    public void A_table_fills_the_producers_that_it_names_and_puts_them_in_its_order(string lineEnd)
    {
        var content = Directory.CreateTempSubdirectory("table-");
        string[] lines = ["head", "Tree1;Buyable;5;120;2;Coin;remark", "", "Felled;Opened;1;1;1;Coin", "Tree0,Opened,3,4,9,Fish"];
        File.WriteAllText(Path.Combine(content.CreateSubdirectory("text").FullName, "Trees.txt"), string.Join(lineEnd, lines));
        using var game = new HeadlessGame(contentFolder: content.FullName);
        var manager = new GeneratorManager();
        game.Add(new("Forest") { manager, Enumerable.Range(0, 2).Select(static i => new SceneObject("Tree") { new AppleTree { m_KeyNameForLD = $"Tree{i}" } }) });
        game.Step();

        manager.DecodeCSV("Trees");
        content.Delete(recursive: true);

        Assert.Equal(
            [(State.Buyable, 5, 120f, 2, Model.Coin, 60f), (State.Opened, 3, 4f, 9, Model.Fish, 60f)],
            manager.m_LGenerator.Select(static tree => tree.m_Logic)
                .Select(static tree => (tree.m_State, tree.m_MaxItem, tree.m_AppleGrowingDelay, tree.m_Cost, tree.m_CostModelName, tree.m_DelayConstructing)));
        Assert.Contains(game.Lines, static line => line.Text.EndsWith(": Felled", StringComparison.Ordinal));
    }

    [Fact]
    public void What_has_no_building_site_is_there_once_it_is_paid_and_is_saved_so_while_the_price_flies()
    {
        using var scene = new CounterGame();
        var helper = new GeneratorBase { m_Logic = { m_State = State.Buyable, m_Cost = 1 } };
        scene.Game.Add(new("Helper") { helper, new SceneObject("Buyable"), new SceneObject("Opened") });
        BkCounterMgr.Of(Model.Coin).SetNb(1);
        scene.Game.Step();
        Assert.Null(helper.m_CostBubble!.m_TextNum1); // one coin is shown as just that

        Assert.True(helper.StartStateConstructing());
        var saved = new PersistantData_TsGeneratorBase();
        saved.ExportObjToData(helper);
        Assert.Equal((State.Opened, State.Buyable), (saved.m_State, helper.m_Logic.m_State));

        scene.Game.Run(1.5);
        Assert.Equal((State.Opened, true, false), (helper.m_Logic.m_State, helper.m_GOOpened!.Active, helper.m_GOBuyable!.Active));
    }

    [Theory]
    [InlineData(1, 7, 0, null)]
    [InlineData(1, 6, 1, false)]
    [InlineData(1, 6, 2, true)]
    [InlineData(2, 6, 2, false)]
    [InlineData(2, 6, 3, true)]
    [InlineData(3, 6, 3, false)]
    [InlineData(4, 6, 4, true)]
    [InlineData(5, 6, 5, null)]
    [InlineData(5, 5, 0, true)]
    [InlineData(6, 1, 0, null)]
    [InlineData(9, 4, 0, null)]
    [InlineData(11, 2, 0, true)]
    public void Diamonds_bring_some_trees_and_hold_others_back(int tree, int constellation, int achieved, bool? isOffered) =>
        Assert.Equal(isOffered, AppleGeneratorManager.IsEarned(tree, constellation, achieved));
}
