using System.Globalization;
using Quillfen.Engine;
using Quillfen.Tallyvale;

var first = args is ["--scene", var name] ? name : SceneNames.MainMenu;
try
{
    return Play(first);
}
catch (Exception e) when (DataFolderException.In(e) is { } trouble)
{
    Console.Error.WriteLine(trouble.Message);
    return 1;
}

static int Play(string first)
{
    var dataFolder = DataFolder.Find("Tallyvale", "TALLYVALE_DATA");
    using var held = new DataFolder(dataFolder);
    using var log = new LogFile(dataFolder);
    using var world = new World(new()
    {
        ContentFolder = ContentFolder.Find(),
        DataFolder = dataFolder,
        SoundOutput = new SpeakerOutput(),
        Language = CultureInfo.CurrentUICulture,
        Install = builder => new AppContextScriptableInstaller().InstallBindings(builder, first),
    });
    GameScenes.Define(world);
    foreach (var scene in DevelopmentScenes.All)
        world.Scenes.Define(scene);

    if (!world.Scenes.FirstScenes.Contains(first))
    {
        Console.Error.WriteLine($"There is no scene \"{first}\" to begin with. There are: {string.Join(", ", world.Scenes.FirstScenes)}");
        return 2;
    }
    world.Scenes.Load(first).Forget("the first scene");
    using var window = new GameWindow(world, "Tallyvale");
    return window.Play() ? 0 : 1;
}
