using Newtonsoft.Json;

namespace Quillfen.Tallyvale.Tests;

/// <summary>The command line and the settings file of an edition.</summary>
public sealed class LaunchTests
{
    const string Start = """ "layer": "Default", "firstScene": "ScIntroPuzzle", "dataFolder": "own" """;

    [Fact]
    public void Without_a_word_the_home_edition_opens_in_the_folder_that_it_always_had()
    {
        var launch = Launch.From([], ContentFolder.Find());

        Assert.Equal(("home", SceneNames.MainMenu, "saves"), (launch.Edition.Name, launch.FirstScene, launch.Edition.DataFolderIn("saves")));
    }

    [Fact]
    public void A_file_of_ones_own_is_an_edition_with_a_folder_of_its_own()
    {
        var file = Path.GetTempFileName();
        File.WriteAllText(file, $"// Ours\n{{{Start}}}");

        var launch = Launch.From(["tallyvale://hello?x=1", "--scene", "Basket", "--edition", file], ContentFolder.Find());
        File.Delete(file);

        Assert.Equal(("Basket", Path.Combine("saves", "editions", "own")), (launch.FirstScene, launch.Edition.DataFolderIn("saves")));
    }

    [Fact]
    public void No_two_editions_share_their_saves() => Assert.Distinct(Directory.GetFiles(Path.Combine(ContentFolder.Find(), "editions"), "*.json")
        .Select(static file => Edition.Load(file, ContentFolder.Find()).DataFolderName));

    [Theory]
    [InlineData("--edition castle", "\"castle\" is neither an edition")]
    [InlineData("--edition", "\"--edition\" is not understood")]
    [InlineData("--fast", "\"--fast\" is not understood")]
    public void A_wrong_word_is_named(string line, string told) =>
        Assert.StartsWith(told, Assert.Throws<SettingException>(() => Launch.From(line.Split(' '), ContentFolder.Find())).Message, StringComparison.Ordinal);

    [Theory]
    [InlineData("\n\"layer\" \"Default\"", "line 2")]
    [InlineData(""" "layer": "Default", "dataFolder": "" """, "\"firstScene\" of the edition \"own\" is missing")]
    [InlineData(Start + """, "layer": "Castle" """, "\"layer\" of the edition \"own\" has a value")]
    [InlineData(Start + """, "layer": 7 """, "\"layer\" of the edition \"own\" has a value")]
    [InlineData(Start + """, "dataFolder": "../x" """, "\"dataFolder\" of the edition \"own\" may hold only")]
    [InlineData(Start + """, "server": { "port": 1 } """, "\"server.address\" of the edition \"own\" is missing")]
    [InlineData(Start + """, "server": { "address": "a", "port": "secret" } """, "\"server.port\" of the edition \"own\" has a value")]
    [InlineData(Start + """, "server": { "address": "a", "prot": 1 } """, "\"server.prot\" of the edition \"own\" is unknown")]
    public void A_missing_or_wrong_setting_is_named_without_its_value(string settings, string told)
    {
        var message = Assert.Throws<SettingException>(() => new Launch(new("own", $"{{{settings}}}")).Edition.Get<Server>("server")).Message;

        Assert.Contains(told, message, StringComparison.Ordinal);
        Assert.DoesNotContain("secret", message, StringComparison.Ordinal);
    }

    sealed class Server
    {
        [JsonRequired] public string address = "";
        public int port = 80;
    }
}
