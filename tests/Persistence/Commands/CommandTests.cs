/*
 * Executes scene and log commands against a headless game that is made for each test and disposed
 * after it. Commands return a task, and a scene load gets on only while the test drives the game
 * until that task is done.
 */
using Quillfen.Commands;
using Quillfen.SceneFieldUtility;

namespace Quillfen.Tallyvale.Tests;

public sealed class CommandTests : IDisposable
{
    readonly HeadlessGame game = new();

    public void Dispose() => game.Dispose();

    sealed class Progress : List<float>, IProgress<float>
    {
        public void Report(float value) => Add(value);
    }

    [Fact]
    public void A_scene_is_loaded_in_place_of_the_others_or_beside_them()
    {
        foreach (var name in new[] { "Menu", "Game", "Panel" })
            game.World.Scenes.Define(new(name, static _ => []));
        var progress = new Progress();

        Run(new LoadSceneCommandAsset("Menu"));
        Run(new LoadSceneCommandAsset("Game"), progress);
        // Menu has given way to Game by now; Panel comes beside it, so two scenes stay.
        Run(new LoadSceneCommand("Panel", beside: true));

        Assert.Equal(["Game", "Panel"], game.World.Scenes.All.Select(static scene => scene.Name));
        Assert.Equal([0, 1], progress);
        Assert.Equal((true, false), (new SceneField("Game").Scene != null, new SceneField("Menu").Scene != null));
        // The token is cancelled beforehand, so the task must be cancelled on return, without the
        // game being run.
        var cancelled = new LoadSceneCommand("Menu").Execute(new(canceled: true));
        Assert.True(cancelled.IsCanceled);

        void Run(ICommand command, IProgress<float>? report = null)
        {
            var task = command.Execute(progress: report);
            game.RunUntil(() => task.IsCompleted);
            // Throws the command's own exception, so a failed load fails the test here and not in
            // a later assertion.
            task.GetAwaiter().GetResult();
        }
    }

    [Theory]
    [InlineData(null, "Warning: Quit")]
    [InlineData("account", "Warning: Quit: account")]
    public void A_log_line_names_its_context(string? context, string expected)
    {
        _ = new DebugLogCommandAsset("Quit", LogLevel.Warning, context).Execute(TestContext.Current.CancellationToken);
        Assert.Equal(expected, Assert.Single(game.Lines).ToString());
    }
}
