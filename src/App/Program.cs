using System.Globalization;
using Quillfen.Engine;
using Quillfen.Tallyvale;

try
{
    return Play(Launch.From(args, ContentFolder.Find()));
}
catch (Exception e) when (SentenceIn(e) is { } trouble)
{
    Console.Error.WriteLine(trouble.Message);
    MessageBox.Show("Tallyvale", trouble.Message);
    return trouble is SettingException ? 2 : 1;
}

static int Play(Launch launch)
{
    var dataFolder = launch.Edition.DataFolderIn(DataFolder.Find("Tallyvale", "TALLYVALE_DATA"));
    // A game that was just closed may still be sending, and then needs a moment to go.
    using var held = new DataFolder(dataFolder, patience: Application.LongestEnd + TimeSpan.FromSeconds(2));
    using var log = new LogFile(dataFolder);
    try
    {
        return PlayIn(dataFolder, launch);
    }
    catch (Exception e) when (SentenceIn(e) is { } trouble)
    {
        Log.Info($"The game cannot begin. {trouble.Message}"); // for the file: whoever started it is told outside
        throw;
    }
}

static int PlayIn(string dataFolder, Launch launch)
{
    using var world = new World(new()
    {
        ContentFolder = ContentFolder.Find(),
        DataFolder = dataFolder,
        SoundOutput = new SpeakerOutput(),
        Language = CultureInfo.CurrentUICulture,
        Install = launch.Install,
    });
    launch.DefineScenes(world);
    world.Scenes.Load(launch.FirstScene).Forget("the first scene");
    using var window = new GameWindow(world, "Tallyvale");
    return window.Play() ? 0 : 1;
}

// What whoever started the game can put right. The container wraps what its services throw.
static Exception? SentenceIn(Exception? failure) => failure is null or SettingException or DataFolderException ? failure : SentenceIn(failure.InnerException);
