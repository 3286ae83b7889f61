using System.Diagnostics;
using Quillfen.Tallyvale;
using Quillfen.Tallyvale.Benchmark;
using Quillfen.Tallyvale.Core;

var scenes = new Dictionary<string, Func<bool>>
{
    [CrowdedScene.Name] = static () => true,
    [SceneNames.MainMenu] = static () => true,
    [SceneNames.Treasure] = IsInForest,
    [GrownForest.Name] = static () => GrownForest.Grow() && IsInForest(),
    [FourHouses.Name] = static () => IsInForest() && GrownForest.Grow() && FourHouses.Build(),
    [FarDesert.Name] = static () => IsInForest() && FarDesert.Reach(),
    [FullMine.Name] = static () => IsInForest() && FullMine.Reach(),
    [FullLake.Name] = static () => IsInForest() && FullLake.Reach(),
    [WideWorld.Map] = static () => IsInForest() && WideWorld.ReachMap(),
    [WideWorld.Cave] = static () => IsInForest() && WideWorld.ReachCave(),
    [BusyFair.Name] = static () => IsInForest() && BusyFair.Reach(),
    [BusyBasket.Items] = static () => IsInForest() && BusyBasket.Open(BkBasket.VisuMode.ShowElt),
    [BusyBasket.Cards] = static () => IsInForest() && BusyBasket.Open(BkBasket.VisuMode.ShowCard),
    [GalleryScene.Name] = RollingList.Start,
    [TurningHub.Name] = TurningHub.Start,
};

if (args is [DigitReading.Name])
    return DigitReading.Measure() ? 0 : 1;
if (args.Length > 0)
    return Measure(args[^1], isPlayable: scenes[args[^1]]) ? 0 : 1;
var result = 0;
Console.WriteLine(Measurement.Head);
foreach (var name in scenes.Keys.Append(DigitReading.Name))
{
    // A process of its own: no scene profits from what another one has warmed up.
    using var process = Process.Start("dotnet", [Path.Combine(AppContext.BaseDirectory, "Bench.dll"), name]);
    process.WaitForExit();
    result |= process.ExitCode;
}
return result;

static bool IsInForest() => ScTreasure.Inst is { m_GameIsStarted: true, m_ImageHideStart.Active: false };

static bool Measure(string row, Func<bool> isPlayable)
{
    var scene = row is GrownForest.Name or FourHouses.Name or WideWorld.Map or WideWorld.Cave or FarDesert.Name or FullMine.Name or FullLake.Name or BusyFair.Name or BusyBasket.Items or BusyBasket.Cards ? SceneNames.Treasure : row;
    Log.Written += static line =>
    {
        if (line.Level != LogLevel.Info)
            Console.Error.WriteLine(line);
    };
    var family = row == TurningHub.Name ? new Launch(Edition.Load("family", ContentFolder.Find()), scene) : null;
    bool isPlayed;
    var data = Directory.CreateTempSubdirectory("tallyvale-bench-");
    using (var world = new World(new()
    {
        ContentFolder = ContentFolder.Find(),
        DataFolder = data.FullName,
        SoundOutput = new SpeakerOutput(),
        Install = family != null ? family.Install : builder => new AppContextScriptableInstaller().InstallBindings(builder, scene),
    }))
    {
        GameScenes.Define(world);
        world.Scenes.Define(CrowdedScene.Definition);
        world.Scenes.Define(GalleryScene.Definition);
        family?.DefineScenes(world);
        world.Scenes.Load(scene).Forget("the first scene");
        using var window = new MeasuredWindow(world, isPlayable);
        isPlayed = window.Play();
        if (isPlayed)
            Console.WriteLine(window.Result.ToRow(row));
    }
    data.Delete(recursive: true);
    return isPlayed;
}
