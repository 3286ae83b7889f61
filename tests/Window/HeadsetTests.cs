namespace Quillfen.Tallyvale.Tests;

/// <summary>The menu has music, so the game can be heard at any time.</summary>
public sealed class HeadsetTests(VirtualScreen screen) : IClassFixture<VirtualScreen>, IDisposable
{
    readonly SoundServer server = new();

    public void Dispose() => server.Dispose();

    [Fact(Explicit = true)]
    public void The_game_follows_a_headset_that_comes_and_goes_and_outlives_the_sound_server()
    {
        server.Start();
        using var game = Play();
        Assert.True(server.Hears("speakers"));

        var headset = server.PlugIn("headset");
        Assert.True(server.Hears("headset"));
        server.Unplug(headset);
        Assert.True(server.Hears("speakers"));

        server.Stop();
        server.Start();
        Assert.True(server.Hears("speakers"));
    }

    [Fact(Explicit = true)]
    public void A_game_that_began_without_any_sound_device_is_heard_as_soon_as_there_is_one()
    {
        using var game = Play();
        PlayedGame.WaitFor(() => game.Saved("log.txt"), static log => log.Contains("There is no sound device"));

        server.Start();

        Assert.True(server.Hears("speakers"));
        Assert.Single(game.Saved("log.txt").Split('\n'), static line => line.Contains("sound device"));
    }

    PlayedGame Play() => new(screen, program: [.. server.Variables, "dotnet", Path.Combine(AppContext.BaseDirectory, "Tallyvale.dll")]);
}
