using Quillfen.SceneFieldUtility;
using Quillfen.Tallyvale.Core;
using Quillfen.Tallyvale.Core.UI;
using Quillfen.Tallyvale.Utilities;

namespace Quillfen.Tallyvale.Tests;

public sealed class UtilityTests : IDisposable
{
    readonly HeadlessGame game = new();

    public void Dispose() => game.Dispose();

    [Fact]
    public void A_report_lets_the_game_go_on_and_comes_once_if_it_shall()
    {
        game.ExpectFault("report");
        BugFix.ReportOnce("A", "x");
        BugFix.ReportOnce("A", "y");
        var line = Assert.Single(game.Lines);
        Assert.Equal("A : x", line.Exception!.Message);
        Assert.Throws<InvalidOperationException>(() => BugFix.FailIfNull(null, "missing"));
    }

    [Fact]
    public void Shuffling_gives_every_order_equally_often()
    {
        var counts = new Dictionary<string, int>();
        for (var i = 0; i < 6000; i++)
        {
            var cards = new[] { 'a', 'b', 'c' };
            cards.Shuffle();
            counts[new(cards)] = counts.GetValueOrDefault(new(cards)) + 1;
        }
        Assert.Equal(6, counts.Count);
        Assert.All(counts.Values, count => Assert.InRange(count, 850, 1150));
    }

    [Fact]
    public void Names_are_read_in_any_case()
    {
        Assert.Equal(ScTreasure.StageChoice.Map, EnumUtility.Parse<ScTreasure.StageChoice>("map"));
        Assert.Throws<ArgumentException>(() => EnumUtility.Parse<ScTreasure.StageChoice>("7"));
    }

    [Fact]
    public void Each_number_has_its_colour()
    {
        Assert.Equal(Colour.Black, NuboMgr.GetNuboColor(11));
        Assert.Equal((Colour.Black, NuboMgr.GetNuboColor(3)), (NuboMgr.GetNuboColor(-1), NuboMgr.GetColorOnBlack(3)));
        var text = new TextMesh("7");
        game.Add(new("Number") { text, new NuboColorSetter() });
        game.Step();
        Assert.Equal(new(0, 140 / 255f, 230 / 255f), text.Colour);
    }

    [Fact]
    public void A_web_page_opens_at_the_first_touch()
    {
        game.Add(new("Camera", z: -20) { new Camera() });
        game.Add(new("Link") { new OpenURL { m_URL = "https://quillfen.example/help" } }).Get<OpenURL>()!.OnTouchDown();
        Assert.Equal(["https://quillfen.example/help"], game.OpenedPages);
    }

    [Fact]
    public void A_tap_on_a_part_reaches_the_whole_under_the_parts_name()
    {
        var part = new ButClickOnMe();
        var whole = new Whole();
        game.Add(new("Whole") { whole, new SceneObject("Middle") { new ButClickOnMe(), new SceneObject("Part") { part } } });
        game.Step();
        part.OnTouchUp();
        Assert.Equal(["Part"], whole.Tapped);
    }

    sealed class Whole : ButClickOnMe
    {
        public readonly List<string> Tapped = [];
        public override void Child_OnTouchUp(string name) => Tapped.Add(name);
    }

    [Fact]
    public void A_large_scene_loads_its_parts_one_after_another()
    {
        var order = new List<string>();
        void Define(string name, bool deactivate = false, params SceneField[] parts) => game.World.Scenes.Define(new(name, _ =>
        {
            order.Add(name);
            return [new(name) { new StageModule { deactivateOnStart = deactivate, subModules = [.. parts] } }];
        }));
        Define("Sea");
        Define("Land", deactivate: true, new SceneField("Trees"));
        Define("Trees");
        Define("Sky");
        var manager = new StageModuleManager { bootstrapModules = [new("Sea"), new("Land"), new("Sky")] };
        game.Add(new("Modules") { manager });
        game.RunUntil(() => manager.loadedModules.Count == 4);
        Assert.Equal(["Sea", "Land"], order[..2]);
        Assert.Equal(["Sky", "Trees"], order[2..].Order());
        game.Step();
        Assert.Equal((true, false), (manager.registeredModules["Sea"].Owner.Active, manager.registeredModules["Land"].Owner.Active));
    }
}
