/*
 * Checks the menu that asks who plays when the game regains focus: when it opens, and what each
 * choice does to the running scene and session. Playing starts a game with the given children,
 * LookAway pauses and resumes it, and the tests then count menus or click a name.
 */
using Autofac;
using Newtonsoft.Json.Linq;
using Zumlo.Profiles;

namespace Quillfen.Tallyvale.Tests;

public sealed class QuickMenuTests
{
    /// <summary>
    /// The names are separated by spaces, and the first child is the one who plays.
    /// </summary>
    static Household Playing(string children, bool isOn = true, string unaffected = "")
    {
        var home = new Household(settings =>
        {
            settings["family"]!["quickGameProfileOnFocusEnabled"] = isOn;
            settings["family"]!["quickMenuLauncherUnaffectedScenes"] = new JArray(unaffected);
        }, Household.EmptyScene);
        // ToList adds all the children before the first is taken; indexing a lazy sequence could
        // leave the others out.
        home.Manager.ProfileManager.Current = children.Split(' ').Select(home.AddChild).ToList()[0];
        home.Manager.GoToGame();
        home.WaitForScene(SceneNames.MainMenu);
        return home;
    }

    static void LookAway(Household home)
    {
        home.Game.World.SetPaused(true);
        home.Game.Run(1);
        home.Game.World.SetPaused(false);
        home.Game.Run(0.6);
    }

    /// <summary>
    /// The menu needs a second child, the setting, and a scene that is not exempt. Each of the last
    /// three cases takes one of these away.
    /// </summary>
    [Theory]
    [InlineData("Mila Jonas", true, "", 1)]
    [InlineData("Mila", true, "", 0)]
    [InlineData("Mila Jonas", false, "", 0)]
    [InlineData("Mila Jonas", true, SceneNames.MainMenu, 0)]
    public void It_opens_once_and_only_where_another_child_could_take_over(string children, bool isOn, string unaffected, int menus)
    {
        using var home = Playing(children, isOn, unaffected);

        LookAway(home);
        // The second absence finds the menu already open and must not stack another on it.
        LookAway(home);

        Assert.Equal(menus, home.Game.Texts().Count(static text => text == "Back to the game"));
    }

    [Theory]
    [InlineData("Mila", "Mila")]
    [InlineData("Back to the game", "Mila")]
    [InlineData("Jonas", "Jonas")]
    public void Only_another_child_starts_the_game_anew(string choice, string playing)
    {
        using var home = Playing("Mila Jonas");
        var before = home.Game.World.Scenes.Active;
        home.Game.World.Screen.Resize(960, 720);
        LookAway(home);

        home.Game.Click(choice);
        home.Game.Run(0.2);
        home.WaitForScene(SceneNames.MainMenu);

        var now = home.Game.World.Scenes.Active;
        Assert.DoesNotContain(home.Game.World.Scenes.All, static scene => scene.Name == FamilyScenes.QuickGameMenu);
        // Mila's own name and the button back both keep the very same scene object. Jonas gets a
        // new one under the same name.
        Assert.Equal(playing == "Mila", now == before);
        Assert.Equal(playing, now.Scope.Resolve<IProfile>().Nickname);
        Assert.Equal(playing, Assert.Single(home.Manager.ProfileSessionManager.Sessions, static session => session.PlaySession != null).Profile.Nickname);
    }
}
