/*
 * Checks two tools for testers: the start scene in which a backend and a profile are chosen, and
 * the QAGUI panel that a link switches on. The first test works the controls as a tester would,
 * presses Start and reads the choices back from the settings once the intro has come. The second
 * starts the game with a link and counts the panel's texts.
 */
namespace Quillfen.Tallyvale.Tests;

public sealed class TestToolsTests : IDisposable
{
    /// <summary>
    /// The switch of QAGUI is static and would otherwise stay on for the tests that run afterwards.
    /// </summary>
    public void Dispose() => QAGUI.SetActive(false);

    /// <summary>
    /// The tester picks "qa" in both rows; without addresses in the settings the game falls back to
    /// stub.
    /// </summary>
    [Theory]
    [InlineData(true, BackendEnvironment.qa)]
    [InlineData(false, BackendEnvironment.stub)]
    public void A_tester_chooses_the_backend_if_the_settings_have_one(bool hasAddresses, BackendEnvironment expected)
    {
        using var home = hasAddresses ? Household.Online(scene: FamilyScenes.TestConfiguration) : new Household(scene: FamilyScenes.TestConfiguration);
        var game = home.Game;
        var browser = game.Find<Dropdown>("AndroidBrowser");
        Assert.Equal(["ExternalBrowserApp", "Fullscreen", "Default"], browser.Options);
        Assert.Equal(2, browser.Value);
        Assert.Empty(game.Misfits());

        game.Click("ClearData");
        game.Choose(game.Find<Dropdown>("Backend"), "qa");
        game.Choose(game.Find<Dropdown>("Profiles"), "Local");
        game.Click("Start");
        home.WaitForScene(FamilyScenes.Intro);

        Assert.Equal(expected, home.Manager.Settings.BackendEnvironment);
        Assert.Equal(ZumloFamily.Profiles.ProfileSystemInstaller.SyncMode.Local, home.Manager.Settings.profileSystemInstaller.syncMode);
        Assert.True(home.Logged("TestSettings.freshStart True"));
    }

    [Theory]
    [InlineData("tallyvale://?qa=0", 1)]
    [InlineData("tallyvale://?referrerApp=QA", 0)]
    public void A_link_switches_the_one_panel_on(string link, int panels)
    {
        // The household is not started at once, because the link has to be there when Restart
        // brings the game up.
        using var home = new Household(start: false) { Link = link };
        home.Restart();

        home.Game.Run(3);
        // A second panel is added by hand; one QAGUI must remain, and it writes its line only if
        // the link had a qa key. The value does not matter: "qa=0" switches it on too.
        home.Game.Add(new QAGUI().Build());
        home.Game.Step(2);

        Assert.Equal(panels, home.Game.Texts().Count(static text => text.StartsWith("uuid: ", StringComparison.Ordinal) && text.Contains("identifier: com.quillfen.tallyvale version: 1.")));
        Assert.Single(home.Game.World.Scenes.FindAll<QAGUI>());
    }
}
