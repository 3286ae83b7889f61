using System.Globalization;
using Quillfen.Engine;
using Quillfen.Tallyvale;

var dataFolder = DataFolder.Find("Tallyvale", "TALLYVALE_DATA");
using var log = new LogFile(dataFolder);
using var world = new World(new()
{
    ContentFolder = ContentFolder.Find(),
    DataFolder = dataFolder,
    Language = CultureInfo.CurrentUICulture,
});
foreach (var scene in DevelopmentScenes.All)
    world.Scenes.Define(scene);

var first = args is ["--scene", var name] ? name : DevelopmentScenes.All[0].Name;
if (!world.Scenes.IsScene(first))
{
    Console.Error.WriteLine($"There is no scene \"{first}\". There are: {string.Join(", ", world.Scenes.Names)}");
    return 2;
}
world.Scenes.Load(first).Forget("the first scene");
using var window = new GameWindow(world, "Tallyvale");
return window.Play() ? 0 : 1;
