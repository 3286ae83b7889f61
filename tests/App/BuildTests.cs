using System.Diagnostics;
using System.Text.RegularExpressions;
using System.Xml.Linq;

namespace Quillfen.Tallyvale.Tests;

/// <summary>The command <c>tools/build</c>, in a folder of its own and with a compiler that only copies, but goes by the time of a file as the real one does.</summary>
public sealed class BuildTests : IDisposable
{
    const string Compiler = """
        #!/bin/sh
        [ "$1" != --version ] || exit 0
        echo >>compiled
        made=artifacts/obj/game config=~/.nuget/NuGet/NuGet.Config
        [ ! -e $config ] || [ -s $config ] || exit 1
        mkdir -p artifacts/obj artifacts/game
        if [ ! -e $made ] || [ src/Game/Apple.cs -nt $made ]; then
            text=$(cat src/Game/Apple.cs)
            printf %.3s "$text" >$made
            case $FATE in
                cut) kill -9 $PPID $$ ;;
                ended) echo "Tree.cs(1,1): error CS1002: ; expected"; exit 0 ;; # as the real one does when the system shuts down
                full) : >$config; echo "game.targets(1,1): error CS0016: Could not write: No space left on device"; exit 1 ;;
            esac
            sleep $SLEEP
            echo "$text" >$made
        fi
        [ "$FATE" != mistake ] || { echo "Tree.cs(1,1): error CS1002: ; expected"; echo 00:00:01; exit 1; }
        cp $made artifacts/game/
        echo 00:00:01
        """;

    const string Version = "content/tables/BuildEnv.json";

    readonly string folder = Directory.CreateTempSubdirectory("build-").FullName;

    public BuildTests()
    {
        foreach (var name in (string[])["bench", "content/tables", "src/Game", "tests", "tools", "program", ".nuget/NuGet"])
            Directory.CreateDirectory(Path.Combine(folder, name));
        foreach (var program in (string[])["tools/build", "program/dotnet"]) // a copy may be started, too
            File.Copy(Path.Combine(ContentFolder.Find(), "../tools/build"), Path.Combine(folder, program));
        File.WriteAllText(Path.Combine(folder, "program/dotnet"), Compiler);
        foreach (var name in (string[])["Directory.Build.props", "global.json", Version])
            File.WriteAllText(Path.Combine(folder, name), "");
        Write("a red apple");
    }

    string Source => Path.Combine(folder, "src/Game/Apple.cs");
    string Game => File.ReadAllText(Path.Combine(folder, "artifacts/game/game")).TrimEnd();
    int Compiled => File.ReadAllLines(Path.Combine(folder, "compiled")).Length;

    public void Dispose() => Directory.Delete(folder, recursive: true);

    [Theory]
    [InlineData("cut", "")]
    [InlineData("ended", "")]
    [InlineData("full", "The disk is full.")]
    public void What_a_build_left_behind_that_was_cut_off_does_not_pass_for_built(string fate, string told)
    {
        End(Build());
        Write("a green apple");
        var (result, output) = End(Build(fate));

        Assert.NotEqual(0, result);
        Assert.Contains(told, output, StringComparison.Ordinal);
        Assert.Equal(0, End(Build()).Result);
        Assert.Equal("a green apple", Game);
    }

    [Fact]
    public void After_a_mistake_in_the_code_only_what_has_changed_is_compiled()
    {
        var kept = Path.Combine(folder, "artifacts/obj/kept");
        End(Build());
        File.WriteAllText(kept, "");
        Write("a green apple");

        Assert.Equal(1, End(Build("mistake")).Result);
        Assert.Equal(0, End(Build()).Result);

        Assert.Equal("a green apple", Game);
        Assert.True(File.Exists(kept));
    }

    [Theory]
    [InlineData("src/App")]
    [InlineData("bench")] // it shares what was compiled
    public void A_file_out_of_an_archive_is_compiled_though_it_is_older_than_the_last_build(string next)
    {
        End(Build());
        Write("a green apple");
        File.SetLastWriteTimeUtc(Source, new(2020, 1, 1, 0, 0, 0, DateTimeKind.Utc));

        End(Build(project: next));

        Assert.Equal("a green apple", Game);
    }

    [Fact]
    public void A_new_version_is_built_in_though_no_code_has_changed()
    {
        End(Build());
        End(Build());
        Assert.Equal(1, Compiled);

        File.WriteAllText(Path.Combine(folder, Version), "1.0.1");
        End(Build());
        Assert.Equal(2, Compiled);
    }

    [Fact]
    public void What_changes_while_it_is_compiled_is_compiled_again()
    {
        using var first = Build(sleep: 1);
        SpinWait.SpinUntil(() => File.Exists(Path.Combine(folder, "artifacts/obj/game")), 10_000);
        Write("a green apple");
        End(first);

        End(Build());

        Assert.Equal("a green apple", Game);
    }

    [Fact]
    public void A_second_build_waits_for_the_first_and_takes_what_it_has_made()
    {
        using var first = Build(sleep: 1);
        SpinWait.SpinUntil(() => File.Exists(Path.Combine(folder, "compiled")), 10_000);

        var second = End(Build());

        Assert.Equal((0, "Another build is at work here. Please wait until it is done.\n"), second);
        Assert.Equal((0, 1, "a red apple"), (End(first).Result, Compiled, Game));
    }

    /// <summary>With the real compiler, which needs nothing from the network for so little.</summary>
    [Fact]
    public void A_folder_may_have_an_apostrophe_in_its_name()
    {
        var (source, games) = (Path.Combine(ContentFolder.Find(), ".."), Path.Combine(folder, "Lea's games"));
        Directory.CreateDirectory(Path.Combine(games, "content/tables"));
        foreach (var name in (string[])["Directory.Build.props", "global.json", Version])
            File.Copy(Path.Combine(source, name), Path.Combine(games, name));
        File.WriteAllText(Path.Combine(games, "Game.csproj"), """<Project Sdk="Microsoft.NET.Sdk"><PropertyGroup><OutputType>Exe</OutputType></PropertyGroup></Project>""");
        File.WriteAllText(Path.Combine(games, "Game.cs"), "return;");

        using var build = Process.Start(new ProcessStartInfo("dotnet", ["publish", "-v", "q", "--nologo", "-nodeReuse:false"]) { WorkingDirectory = games, RedirectStandardOutput = true })!;
        var (result, output) = End(build);

        Assert.True(result == 0, output);
    }

    [Fact]
    public void The_tests_are_built_again_whichever_project_has_changed()
    {
        var root = Path.Combine(ContentFolder.Find(), "..");
        var watched = Regex.Match(File.ReadAllText(Path.Combine(root, "test")), "tools/build build ([^;]+);").Groups[1].Value.Split(' ');

        Assert.All(XDocument.Load(Path.Combine(root, "Tallyvale.slnx")).Descendants("Project").Select(static project => (string)project.Attribute("Path")!),
            project => Assert.Contains(project.Split('/')[0], watched));
    }

    void Write(string text) => File.WriteAllText(Source, text);

    Process Build(string fate = "", int sleep = 0, string project = "src/App") => Process.Start(new ProcessStartInfo("sh", ["-c", $"exec tools/build publish {project} Release src 2>&1"])
    {
        WorkingDirectory = folder,
        RedirectStandardOutput = true,
        Environment = { ["PATH"] = $"{folder}/program:{Environment.GetEnvironmentVariable("PATH")}", ["HOME"] = folder, ["FATE"] = fate, ["SLEEP"] = $"{sleep}" },
    })!;

    static (int Result, string Output) End(Process build)
    {
        var output = build.StandardOutput.ReadToEnd();
        build.WaitForExit();
        return (build.ExitCode, output);
    }
}
