/*
 * Measures the rows of the benchmark, all of them or those named as arguments, and prints a table.
 * The parent process starts the program again for each name with "--here"; that child does the
 * measuring, prints its own line and tells by its exit code whether it succeeded. An unknown name
 * ends the run with 2 before anything is measured.
 */
using System.Diagnostics;
using Quillfen.AccountServices;
using Quillfen.Tallyvale;
using Quillfen.Tallyvale.Benchmark;
using Zumlo.Family;

Row[] rows =
[
    Row.Of(CrowdedScene.Name),
    Row.Of(SceneNames.MainMenu),
    Row.InGame("First forest", static () => true),
    Row.InGame("Grown forest", GrownForest.Grow),
    Row.InGame("Four houses", FourHouses.Build),
    Row.InGame("Tenth stretch", FarDesert.Reach),
    Row.InGame("Full mine level", FullMine.Reach),
    Row.InGame("Full lake", FullLake.Reach),
    Row.InGame("Map while zooming", WideWorld.ReachMap),
    Row.InGame("Cave", WideWorld.ReachCave),
    Row.InGame("Apple stall", static () => BusyMarket.Reach(MarketDeal.Dealer.Apple)),
    Row.InGame("Fish stall", static () => BusyMarket.Reach(MarketDeal.Dealer.Fish)),
    Row.InGame("Food stall", static () => BusyMarket.Reach(MarketDeal.Dealer.Food)),
    Row.InGame("Gold stall", static () => BusyMarket.Reach(MarketDeal.Dealer.Gold)),
    Row.InGame("Wheel of luck", static () => BusyMarket.Reach(MarketDeal.Dealer.Casino)),
    Row.InGame("Basket with items", static () => BusyBasket.Open(BkBasket.VisuMode.ShowElt)),
    Row.InGame("Basket with cards", static () => BusyBasket.Open(BkBasket.VisuMode.ShowCard)),
    Row.InGame("All places twice", Tour.Start) with { Seconds = Tour.Seconds, IsCovered = Tour.IsCovered },
    new("Gallery", GalleryScene.Name, static () => RollingList.Start(secondsEachWay: 20)),
    new("Classroom: twenty children", AccountScenes.MainMenu, FullClassroom.Fill) { Edition = "classroom" },
    new("School: the station", AccountScenes.Login, static () => true) { Edition = Path.Combine(ContentFolder.Find(), "../tests/Service/school.json") },
    Row.Of(FamilyScenes.GameMenu) with { Name = "Family: the gate", Edition = "family" },
    Row.Of(ProfileManagementTestInstaller.Scene.Name) with { Name = "Family: the tree", Edition = "family" },
    new("Family: the hub", FamilyScenes.AppsHub, static () => RollingList.Start(secondsEachWay: 4)) { Edition = "family" },
];
// The reading of digits opens no window and so has no Row. Its name is added here to make it
// selectable, and the "--here" branch treats it apart.
string[] names = [.. rows.Select(static row => row.Name), DigitReading.Name];

// Single throws unless exactly one row has the name, so names in the table must be unique.
if (args is ["--here", var chosen])
    return (chosen == DigitReading.Name ? DigitReading.Measure() : Measure(rows.Single(row => row.Name == chosen))) ? 0 : 1;
if (args.Except(names).FirstOrDefault() is { } unknown)
{
    Console.Error.WriteLine($"There is no row \"{unknown}\". There are: {string.Join(", ", names)}");
    return 2;
}
var result = 0;
Console.WriteLine(Measurement.Head);
// Intersect keeps the order of the table and drops repeats: the arguments "Cave" "Crowd" run Crowd
// first.
foreach (var name in args.Length > 0 ? names.Intersect(args) : names)
{
    // A process of its own: no scene profits from what another one has warmed up.
    using var process = Process.Start("dotnet", [Path.Combine(AppContext.BaseDirectory, "Bench.dll"), "--here", name]);
    process.WaitForExit();
    // Or-ing keeps a failure: codes 0, 1, 0 give 1, whatever succeeds afterwards.
    result |= process.ExitCode;
}
return result;

static bool Measure(Row row)
{
    // Goes to the error stream, so that standard output carries only the table when it is
    // redirected.
    Log.Written += static line =>
    {
        if (line.Level != LogLevel.Info)
            Console.Error.WriteLine(line);
    };
    bool isPlayed;
    // An empty folder for each run, so no saved progress from an earlier one changes the scene. It
    // is deleted only after the block below has disposed the world that uses it.
    var data = Directory.CreateTempSubdirectory("tallyvale-bench-");
    var launch = new Launch(Edition.Load(row.Edition, ContentFolder.Find()), row.Scene);
    using (var world = new World(new()
    {
        ContentFolder = ContentFolder.Find(),
        DataFolder = data.FullName,
        SoundOutput = new SpeakerOutput(),
        Install = launch.Install,
    }))
    {
        world.Scenes.Define(CrowdedScene.Definition);
        launch.DefineScenes(world);
        world.Scenes.Load(row.Scene).Forget("the first scene");
        // Declared after the world and therefore disposed before it.
        using var window = new MeasuredWindow(world, row);
        isPlayed = window.Play();
        // A run that was cut short may have fewer frames than Result skips, so Result is read only
        // after a successful one.
        if (isPlayed)
            Console.WriteLine(window.Result.ToRow(row.Name));
    }
    data.Delete(recursive: true);
    return isPlayed;
}
