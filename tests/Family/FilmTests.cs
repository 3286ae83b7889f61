using System.Net;
using System.Net.Security;
using System.Net.Sockets;
using System.Security.Cryptography;
using System.Security.Cryptography.X509Certificates;
using Quillfen.Tallyvale.Tests.Service;

namespace Quillfen.Tallyvale.Tests;

public sealed class FilmTests
{
    const string Failed = "video player error:";

    static Household Cinema(string language = "en", Action<Household>? prepare = null)
    {
        var home = Household.Online(scene: FamilyScenes.Film, start: false);
        home.Language = language;
        AllowSilence(home, seconds: 60); // a crowded machine is no silent server
        prepare?.Invoke(home);
        home.Restart();
        return home;
    }

    static void AllowSilence(Household home, int seconds) => home.Settings["family"]!["video"]!["silenceSeconds"] = seconds;

    static VideoScreenView View(Household home) => home.Game.World.Scenes.Find<VideoScreenView>()!;

    static int ChildProcesses() => Directory.GetDirectories("/proc/self/task").Sum(static thread =>
    {
        try
        {
            return File.ReadAllText(Path.Combine(thread, "children")).Split(' ', StringSplitOptions.RemoveEmptyEntries)
                .Count(static child => File.ReadAllText($"/proc/{child}/comm").Trim() == "ffmpeg");
        }
        catch (IOException)
        {
            return 0; // it has ended meanwhile
        }
    });

    /// <summary>All words that were seen until the step was over.</summary>
    static List<string> Watch(Household home)
    {
        var seen = new List<string>();
        home.Game.WaitFor(() =>
        {
            seen.AddRange(home.Game.Texts());
            return home.Logged("VideoScreenViewController complete") || home.Logged(Failed);
        });
        return [.. seen.Distinct()];
    }

    [Fact]
    public void A_stream_plays_upright_to_its_end_with_its_French_subtitles()
    {
        using var home = Cinema("fr");
        var player = View(home).VideoPlayer;
        home.Game.WaitFor(() => player.IsPlaying);
        var pixels = player.TargetTexture!.Pixels;
        Assert.True(pixels[..4] is [> 200, < 50, < 50, 255] && pixels[^4..] is [< 50, < 50, > 200, 255]);
        Assert.True(home.Game.World.Screen.NeverSleeps);

        Assert.Equal([FilmRoutes.FirstWords, FilmRoutes.LastWords], Watch(home));

        Assert.InRange(player.Time, 2.9, 3.3);
        Assert.True(home.Logged("View Video"));
        Assert.False(home.Game.World.Screen.NeverSleeps);
    }

    [Theory]
    [InlineData("en", 200, "00:00.000 --> 00:02.000\nHello")]
    [InlineData("de", 200, "00:00.000 --> 00:02.000\nHallo")]
    [InlineData("fr", 200, "<html>--> \0 -->")]
    [InlineData("fr", 500, "")]
    public void Subtitles_that_are_not_needed_not_there_or_broken_do_not_cost_the_film(string language, int status, string file)
    {
        using var home = Cinema(language, home => home.Service.Troubles.Add(FilmRoutes.Subtitles, Trouble.Status(status, file)));

        Assert.Empty(Watch(home));
        Assert.True(home.Logged("View Video"));
    }

    [Theory]
    [InlineData("missing")]
    [InlineData("garbage")]
    [InlineData("silent")]
    [InlineData("local file")]
    [InlineData("broken off")]
    [InlineData("plain http")]
    public void A_film_that_cannot_be_had_is_the_error_of_its_step(string trouble)
    {
        using var home = Cinema(prepare: home =>
        {
            var local = $"#EXTM3U\n#EXT-X-TARGETDURATION:1\n#EXTINF:1,\nfile:{home.Service.Get<FilmRoutes>().LocalPiece}\n#EXT-X-ENDLIST\n";
            if (trouble == "silent")
                AllowSilence(home, seconds: 1);
            if (trouble == "plain http")
                home.Settings["family"]!["video"]!["settings"]![0]!["externalVideoUrl"] = "http://film.example/link.m3u8";
            else if (trouble == "broken off")
                home.Service.Troubles.Add("/film/stream/video", Trouble.Status(404), skip: 2);
            else
                home.Service.Troubles.Add(FilmRoutes.Link, trouble switch
                {
                    "missing" => Trouble.Status(404),
                    "garbage" => Trouble.Garbage,
                    "silent" => Trouble.Silence,
                    _ => Trouble.Status(200, local),
                });
        });
        var player = View(home).VideoPlayer;

        Watch(home);

        Assert.True(home.Logged(Failed));
        Assert.False(home.Logged("View Video") || home.Logged("does not arrive"));
        Assert.Equal(trouble == "broken off", player.Time > 0);
    }

    [Fact]
    public void No_piece_of_a_stream_is_taken_from_a_server_that_nobody_vouches_for()
    {
        using var impostor = new TcpListener(IPAddress.Loopback, 0);
        impostor.Start();
        var playlist = $"#EXTM3U\n#EXT-X-TARGETDURATION:1\n#EXTINF:1,\nhttps://{impostor.LocalEndpoint}/video0.ts\n#EXT-X-ENDLIST\n";
        using var home = Cinema(prepare: home => home.Service.Troubles.Add(FilmRoutes.Link, Trouble.Status(200, playlist)));
        var piece = File.ReadAllBytes(home.Service.Get<FilmRoutes>().LocalPiece);
        _ = Task.Run(async () =>
        {
            using var key = ECDsa.Create();
            using var homeMade = new CertificateRequest("CN=127.0.0.1", key, HashAlgorithmName.SHA256).CreateSelfSigned(DateTimeOffset.UnixEpoch, DateTimeOffset.UnixEpoch.AddYears(500));
            using var caller = await impostor.AcceptTcpClientAsync();
            await using var line = new SslStream(caller.GetStream());
            await line.AuthenticateAsServerAsync(homeMade);
            _ = await line.ReadAsync(new byte[4096]);
            await line.WriteAsync((byte[])[.. System.Text.Encoding.ASCII.GetBytes($"HTTP/1.1 200 OK\r\nContent-Length: {piece.Length}\r\n\r\n"), .. piece]);
        }, TestContext.Current.CancellationToken).ContinueWith(static served => served.Exception, TaskScheduler.Default); // the game hangs up on it

        Watch(home);

        Assert.True(home.Logged(Failed) && home.Logged("certificate"));
    }

    [Fact]
    public void Without_network_the_film_waits_at_the_alert()
    {
        using var home = Cinema(prepare: static home => home.IsOnline = false);
        home.Game.Run(1);
        Assert.Empty(home.Service.RequestsTo(FilmRoutes.Link));

        home.IsOnline = true;
        home.Game.Click("Ok");

        Watch(home);
        Assert.True(home.Logged("View Video"));
    }

    [Fact]
    public void Four_fingers_twice_reveal_the_button_that_skips_the_embedded_film()
    {
        using var home = new Household(scene: FamilyScenes.Film);
        var (game, view) = (home.Game, View(home));
        game.WaitFor(() => view.VideoPlayer.Time > 0.5);
        view.SkipButton.SetVisible(false);

        foreach (var fingers in new[] { 4, 3, 4 })
        {
            Assert.Throws<InvalidOperationException>(() => game.Find<Button>("Skip"));
            foreach (var phase in new[] { TouchPhase.Began, TouchPhase.Ended })
            {
                for (var finger = 0; finger < fingers; finger++)
                    game.World.Input.ReportTouch(finger, phase, new(300 + 50 * finger, 300));
                game.Step();
            }
        }
        game.Click("Skip");

        Assert.Matches("(?s)Video Skipped.*View Video", string.Join('\n', game.Lines));
        home.WaitForScene(SceneNames.MainMenu);
    }

    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void The_decoder_ends_with_its_screen_and_with_the_game(bool closesGame)
    {
        Assert.SkipUnless(File.Exists($"/proc/self/task/{Environment.ProcessId}/children"), "This system does not list child processes.");
        using var home = new Household(scene: FamilyScenes.Film);
        home.Game.WaitFor(() => View(home).VideoPlayer.IsPlaying);
        Assert.Equal(1, ChildProcesses());

        if (closesGame)
            home.Close();
        else
            home.Game.Load(Household.EmptyScene);

        Assert.True(SpinWait.SpinUntil(static () => ChildProcesses() == 0, TimeSpan.FromSeconds(20)));
    }

    [Theory]
    [InlineData(2, "wide")]
    [InlineData(1, "square")]
    public void The_first_variant_that_is_nearest_to_the_screens_shape_plays_in_its_language(float ratio, string name)
    {
        var film = new VideoSettings { settings = [new(4, 3, "square", "plain") { localizations = [new("fr", "french")] }, new(16, 9, "wide"), new(32, 18, "wide too")] };

        Assert.Equal(name, film.GetClosestVideoSettingToRatio(ratio)?.name);
        Assert.Equal(("french", "plain"), (film.settings[0].GetURLForLanguageCode("fr"), film.settings[0].GetURLForLanguageCode("FR")));
    }
}
