namespace Quillfen.Tallyvale.Tests;

public sealed class DataFolderTests : IDisposable
{
    readonly string folder = Directory.CreateTempSubdirectory("data-folder-").FullName;

    public void Dispose() => Directory.Delete(folder, recursive: true);

    string In(string name) => Path.Combine(folder, name);

    [Fact]
    public void One_game_at_a_time_holds_the_folder()
    {
        using (new DataFolder(folder))
            Assert.Contains("already running", Assert.Throws<DataFolderException>(() => new DataFolder(folder)).Message);
        using var next = new DataFolder(folder);
    }

    [Fact]
    public async Task A_start_waits_for_a_game_that_is_about_to_end()
    {
        var ending = new DataFolder(folder);

        var start = Task.Run(() => new DataFolder(folder, patience: TimeSpan.FromSeconds(60)), TestContext.Current.CancellationToken);
        await Task.Delay(200, TestContext.Current.CancellationToken);
        Assert.False(start.IsCompleted);
        ending.Dispose();

        (await start).Dispose();
    }

    [Fact]
    public void A_refused_lock_stops_no_game_but_a_folder_that_cannot_be_made_does()
    {
        Directory.CreateDirectory(In("game.lock"));
        using var unlocked = new DataFolder(folder);

        File.WriteAllText(In("file"), "");
        Assert.Contains("cannot be made", Assert.Throws<DataFolderException>(() => new DataFolder(In("file/below"))).Message);
    }

    [Fact]
    public void Old_and_new_files_of_the_game_are_its_users_alone_and_others_stay_as_they_are()
    {
        if (OperatingSystem.IsWindows())
        {
            Assert.Skip("Windows has no such rights.");
            return;
        }
        const UnixFileMode own = UnixFileMode.UserRead | UnixFileMode.UserWrite, open = own | UnixFileMode.OtherRead;
        Directory.CreateDirectory(In("data"));
        File.SetUnixFileMode(folder, open | UnixFileMode.UserExecute);
        foreach (var name in new[] { "data/app.json", "data/app.json.damaged", "preferences.json", "letter.txt" })
        {
            File.WriteAllText(In(name), "old");
            File.SetUnixFileMode(In(name), open);
        }

        using var held = new DataFolder(folder);
        using var log = new LogFile(folder);
        new SafeFile(In("data/app.json")).Write(static text => text.Write("new"));

        foreach (var entry in new DirectoryInfo(folder).GetFileSystemInfos("*", SearchOption.AllDirectories).Append(new DirectoryInfo(folder)))
            Assert.Equal((entry.Name, entry is DirectoryInfo ? own | UnixFileMode.UserExecute : entry.Name == "letter.txt" ? open : own), (entry.Name, entry.UnixFileMode));
    }

    [Fact]
    public void The_content_lies_beside_the_program_or_above_it_and_another_programs_is_not_taken_for_it()
    {
        Directory.CreateDirectory(In("content/fonts"));
        Directory.CreateDirectory(In("games/content"));
        Directory.CreateDirectory(In("games/Tallyvale"));

        Assert.Equal(In("content"), ContentFolder.Find(In("games/Tallyvale")));
    }

    [Fact]
    public void A_refused_address_is_told_without_its_query() =>
        Assert.DoesNotContain("secret", Assert.Throws<ArgumentException>(static () => Browser.Open("file:///page?token=secret")).Message);

    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void A_page_that_no_browser_shows_is_told(bool hasOpener)
    {
        if (!OperatingSystem.IsLinux())
        {
            Assert.Skip("Other systems bring a browser.");
            return;
        }
        using var game = new HeadlessGame();
        List<string> missed = [];
        using var listener = game.World.Application.PageMissed.Subscribe(missed.Add);
        if (hasOpener)
        {
            File.WriteAllText(In("xdg-open"), "#!/bin/sh\nexit 3\n");
            File.SetUnixFileMode(In("xdg-open"), UnixFileMode.UserRead | UnixFileMode.UserExecute);
        }
        var path = Environment.GetEnvironmentVariable("PATH");
        Environment.SetEnvironmentVariable("PATH", folder);
        try
        {
            Browser.Open("https://login.example/?token=secret");
            game.WaitFor(() => missed.Count > 0);
        }
        finally
        {
            Environment.SetEnvironmentVariable("PATH", path);
        }

        Assert.Equal(["https://login.example/?token=secret"], missed);
        Assert.DoesNotContain(game.Lines, static line => line.ToString().Contains("secret"));
    }
}
