using System.Diagnostics;
using System.Text.RegularExpressions;
using Microsoft.Xna.Framework;

namespace Quillfen.Tallyvale.Tests;

public sealed class WindowTests(VirtualScreen screen) : IClassFixture<VirtualScreen>
{
    const string Background = "00FF00", Mark = "FF0000", Bar = "000000";

    [Fact]
    public void A_click_lands_where_the_picture_shows_it_in_every_shape_of_the_window()
    {
        using var game = new PlayedGame(screen, "Window");
        // Width, height, and a place in the bars beside the picture.
        (int Width, int Height, (int X, int Y)? Bar)[] shapes = [(1280, 720, null), (960, 720, null), (600, 900, (300, 50)), (1500, 500, (50, 250))];

        foreach (var (width, height, bar) in shapes)
        {
            game.Place(width, height);
            PlayedGame.Expect(Background, () => screen.PixelAt(width / 2, height / 2));
            game.Click(width / 2 + 80, height / 2 - 60);

            PlayedGame.Expect(Mark, () => screen.PixelAt(width / 2 + 80, height / 2 - 60));
            Assert.Equal(Background, screen.PixelAt(width / 2, height / 2));
            if (bar is { } place)
                Assert.Equal(Bar, screen.PixelAt(place.X, place.Y));
        }
    }

    [Theory]
    [InlineData(1024, 768)]
    [InlineData(2560, 1080)]
    [InlineData(3440, 1440)]
    [InlineData(3840, 1600)]
    public void The_picture_fills_every_usual_monitor(int width, int height)
    {
        var monitor = new Rectangle(0, 0, width, height);

        Assert.Equal(monitor, PictureArea.In(monitor));
    }

    // Left, top, width and height of what the taskbar leaves free, and how much larger than usual that screen shows everything.
    [Theory]
    [InlineData(0, 0, 1024, 728, 1)]
    [InlineData(0, 0, 1366, 728, 1)]
    [InlineData(0, 28, 1440, 772, 1)]
    [InlineData(1984, 0, 1856, 1080, 1)]
    [InlineData(0, 0, 2880, 1720, 2)]
    [InlineData(0, 0, 1920, 1020, 1.5f)]
    public void A_window_opens_with_its_frame_inside_the_free_part_of_the_screen(int left, int top, int width, int height, float scale)
    {
        var (free, frame) = (new Rectangle(left, top, width, height), new Insets(8, 31, 8, 8));

        var inside = WindowPlace.In(free, frame, scale);

        Assert.True(free.Contains(new Rectangle(inside.X - 8, inside.Y - 31, inside.Width + 16, inside.Height + 39)));
        Assert.True(inside.Width == Math.Min(1280 * scale, width - 16) && inside.Height == Math.Min(720 * scale, height - 39));
    }

    [Fact]
    public void On_a_small_screen_the_whole_window_is_in_reach()
    {
        using var small = new VirtualScreen(1024, 768);
        using var game = new PlayedGame(small, "Window");

        Assert.Matches(@"Position: 0,0 .*\n.*Geometry: 1004x718", game.OpenedAs);
    }

    [Fact]
    public void A_window_gives_way_to_a_screen_that_shrinks_even_in_a_pause_and_otherwise_stays_where_the_user_puts_it()
    {
        using var beamer = new VirtualScreen(1600, 1000);
        using var game = new PlayedGame(beamer, "Window");
        game.Move(900, 200);
        Thread.Sleep(2500);
        Assert.Equal("900,200 1280x720", Place());

        game.LookAside();
        PlayedGame.Expect("started paused", () => game.Diary);
        beamer.LeaveFree(1024, 768);
        PlayedGame.Expect("0,48 1024x720", Place);
        PlayedGame.Expect(Background, () => beamer.PixelAt(1020, 760));

        beamer.LeaveFree(1600, 1000);
        PlayedGame.Expect("320,200 1280x720", Place);

        string Place() => Regex.Replace(game.Geometry, @".*Position: (\S+) .*Geometry: (\S+)", "$1 $2", RegexOptions.Singleline);
    }

    [Fact]
    public void The_game_at_home_loads_nothing_of_the_accounts()
    {
        using var game = new PlayedGame(screen);

        Assert.True(game.HasLoaded("Game.dll"));
        Assert.False(game.HasLoaded("Accounts.dll"));
        Assert.False(game.HasLoaded("Family.dll"));
    }

    [Fact]
    public void A_second_start_ends_with_one_sentence_until_the_first_game_is_killed()
    {
        using var game = new PlayedGame(screen, "Window");
        Assert.Equal((1, "The game is already running in another window."), game.StartSecond());

        game.Signal("KILL");
        game.End();

        Assert.Contains("There is no scene", game.StartSecond("--scene", "None").Complaint); // it has come past the lock
    }

    [Fact]
    public void A_game_that_was_just_closed_can_be_opened_again_also_when_its_last_work_hangs_on_a_busy_computer()
    {
        using var game = new PlayedGame(screen, "Window");
        PlayedGame.Expect("started", () => game.Diary);
        screen.Do("key", "8");
        PlayedGame.Expect("started 8", () => game.Diary);
        game.Close();
        PlayedGame.Expect("started 8 paused quit", () => game.Diary);

        game.Hold(seconds: 2);

        Assert.Contains("There is no scene", game.StartSecond("--scene", "None").Complaint); // it has come past the lock
    }

    [Fact]
    public void A_game_that_is_left_alone_waits_and_closing_it_saves()
    {
        using var game = new PlayedGame(screen, "Window");
        PlayedGame.Expect("started", () => game.Diary);

        game.Minimise();
        PlayedGame.Expect("started paused", () => game.Diary);
        game.Restore();
        PlayedGame.Expect("started paused resumed", () => game.Diary);
        game.Close();

        Assert.Equal(0, game.End());
        Assert.Equal("started paused resumed paused quit done gone", game.Diary);
    }

    [Fact]
    public void What_is_typed_arrives_letter_by_letter_and_the_wheel_turns_both_ways()
    {
        using var game = new PlayedGame(screen, "Window");
        PlayedGame.Expect("started", () => game.Diary);

        // Also when the game is too busy to listen.
        game.Signal("STOP");
        screen.Do("key", "shift+m", "adiaeresis", "7");
        game.Signal("CONT");
        PlayedGame.Expect("started M ä 7", () => game.Diary);
        screen.Do("click", "4");
        PlayedGame.Expect("started M ä 7 up", () => game.Diary);
        screen.Do("click", "5");
        PlayedGame.Expect("started M ä 7 up down", () => game.Diary);
    }

    [Theory]
    [InlineData("TERM")]
    [InlineData("INT")]
    [InlineData("HUP")]
    public void A_game_that_the_system_ends_saves_as_if_it_were_closed(string signal)
    {
        using var game = new PlayedGame(screen, "Window");
        PlayedGame.Expect("started", () => game.Diary);

        game.Signal(signal);

        Assert.Equal(0, game.End());
        Assert.Equal("started paused quit done gone", game.Diary);
    }

    [Theory]
    [InlineData("quit")]
    [InlineData("done")]
    public void A_system_that_shuts_down_may_say_so_twice_and_what_is_sent_last_still_arrives(string moment)
    {
        using var game = new PlayedGame(screen, "Window");
        PlayedGame.Expect("started", () => game.Diary);

        game.Signal("TERM");
        PlayedGame.WaitFor(() => game.Diary, diary => diary.Contains(moment));
        game.Signal("HUP");

        Assert.Equal(0, game.End());
        Assert.Equal("started paused quit done gone", game.Diary);
    }

    [Fact]
    public void A_game_whose_screen_goes_first_ends_as_if_it_were_closed()
    {
        using var server = new VirtualScreen();
        using var game = new PlayedGame(server, "Window");
        PlayedGame.Expect("started", () => game.Diary);

        server.End();

        Assert.Equal(0, game.End());
        Assert.Equal("started paused quit done gone", game.Diary);
    }

    [Fact]
    public void A_game_that_loses_its_window_ends_as_if_it_were_closed()
    {
        using var game = new PlayedGame(screen, "Window");
        PlayedGame.Expect("started", () => game.Diary);

        game.TakeWindow();

        Assert.Equal(0, game.End());
        Assert.Equal("started paused quit done gone", game.Diary);
    }

    [Fact]
    public void A_request_that_the_screen_refuses_does_not_end_the_game()
    {
        using var game = new PlayedGame(screen, "Window");
        PlayedGame.Expect("started", () => game.Diary);

        game.DragOver();
        screen.Do("key", "7");
        PlayedGame.Expect("started 7", () => game.Diary);
        game.Close();

        Assert.Equal(0, game.End());
    }

    [Fact]
    public void A_child_clicks_play_and_what_it_reaches_is_kept()
    {
        using var game = new PlayedGame(screen);

        var profile = PlayedGame.WaitFor(PlayAndLookAway, saved => saved.Contains("AppleStage"));
        game.Close();

        Assert.Contains("AppleStage", profile);
        Assert.Equal(0, game.End());
        Assert.DoesNotMatch("Warning:|Error:|Fault:", game.Saved("log.txt"));

        // Looking away saves. The click needs a moment before, and comes again as long as the menu is there.
        string PlayAndLookAway()
        {
            game.Click(640, 480);
            Thread.Sleep(1000);
            game.Minimise();
            game.Restore();
            return game.Saved("data/profile_auto.json");
        }
    }

    [Fact]
    public void Without_a_screen_the_play_command_says_so_at_once()
    {
        var start = new ProcessStartInfo(Path.Combine(ContentFolder.Find(), "../play")) { RedirectStandardError = true };
        start.Environment["DISPLAY"] = start.Environment["WAYLAND_DISPLAY"] = "";

        using var play = Process.Start(start)!;

        Assert.Equal("Tallyvale opens a window, and there is no screen here to show it.\n", play.StandardError.ReadToEnd());
        play.WaitForExit();
        Assert.Equal(1, play.ExitCode);
    }

    [Fact]
    public void Without_a_screen_a_game_that_was_handed_on_ends_instead_of_running_unseen()
    {
        var data = Directory.CreateTempSubdirectory("unseen-game-");
        var start = new ProcessStartInfo("dotnet", [Path.Combine(AppContext.BaseDirectory, "Tallyvale.dll")]) { RedirectStandardOutput = true };
        start.Environment["TALLYVALE_DATA"] = data.FullName;
        foreach (var name in (string[])["DISPLAY", "WAYLAND_DISPLAY", "SDL_VIDEODRIVER"])
            start.Environment.Remove(name);

        using var game = Process.Start(start)!;
        var hasEnded = game.WaitForExit(TimeSpan.FromSeconds(30));
        game.Kill();
        game.WaitForExit();
        data.Delete(recursive: true);

        Assert.True(hasEnded);
        Assert.Equal(1, game.ExitCode);
    }

    /// <param name="isInvariant">As good as any part that is missing: there are no languages.</param>
    [Theory]
    [InlineData("home", "1", "CultureNotFoundException")]
    [InlineData("school", "0", "of the edition \"school\" is missing")]
    public void The_log_tells_why_a_game_could_not_even_begin(string edition, string isInvariant, string reason)
    {
        var data = Directory.CreateTempSubdirectory("broken-game-");
        var start = new ProcessStartInfo("dotnet", [Path.Combine(AppContext.BaseDirectory, "Tallyvale.dll"), "--edition", edition]) { RedirectStandardOutput = true, RedirectStandardError = true };
        (start.Environment["TALLYVALE_DATA"], start.Environment["DOTNET_SYSTEM_GLOBALIZATION_INVARIANT"]) = (data.FullName, isInvariant);
        start.Environment.Remove("DISPLAY"); // or a message would wait for its click

        using var game = Process.Start(start)!;
        game.WaitForExit();
        var log = File.ReadAllText(Directory.GetFiles(data.FullName, "log.txt", SearchOption.AllDirectories).Single());
        data.Delete(recursive: true);

        Assert.Contains(reason, log, StringComparison.Ordinal);
    }
}
