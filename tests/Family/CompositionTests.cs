namespace Quillfen.Tallyvale.Tests;

public class CompositionTests
{
    [Theory]
    [InlineData(false, "", BackendEnvironment.stub)]
    [InlineData(false, "tallyvale://?testDomain=qa", BackendEnvironment.stub)] // there are no addresses to go to
    [InlineData(true, "", BackendEnvironment.production)]
    [InlineData(true, "tallyvale://?testDomain=moon", BackendEnvironment.production)]
    [InlineData(true, "tallyvale://?testDomain=3", BackendEnvironment.production)]
    [InlineData(true, "tallyvale://?testDomain=stage", BackendEnvironment.stage)]
    public void Only_a_change_to_a_backend_that_exists_wipes_what_is_stored(bool online, string link, BackendEnvironment expected)
    {
        using var home = online ? Household.Online(scene: Household.EmptyScene) : new(scene: Household.EmptyScene);
        var (before, id) = (home.Manager.Settings.BackendEnvironment, home.Manager.Session.Data.defaultUserId);
        home.Manager.Session.Storage.SetString("Note", "kept");

        home.Link = link;
        home.Restart();

        Assert.Equal(expected, home.Manager.Session.Data.backendEnvironment);
        Assert.Equal(expected == before, home.Manager.Session.Storage.HasKey("Note"));
        Assert.Equal(expected == before, home.Manager.Session.Data.defaultUserId == id);
        Assert.Equal(before, ZumloFamilyProductSettings.Load()!.BackendEnvironment);
    }

    [Theory]
    [InlineData("userDataEndPoint", "http://family.example/users", "must begin with https")]
    [InlineData("loginEndPoint", "https://family.example/login", "must hold a query")]
    [InlineData("backendEnvironment", "moon", "cannot be used")]
    [InlineData("useAnalytic", "true", "is unknown")]
    public void A_setting_that_cannot_work_ends_the_start_with_one_sentence(string name, string value, string sentence)
    {
        using var home = Household.Online(settings => settings["family"]!["backendSettings"]![name] = value, start: false);
        Assert.Matches($"family.backendSettings.{name}.*{sentence}", Assert.Throws<SettingException>(() => home.Restart()).Message);
    }

    [Fact]
    public void The_first_environment_other_than_production_decides_the_addresses_of_a_copy()
    {
        var configured = new BackendSettings { productionDomain = "family.example", TokenEndPoint = "https://id.family.example/token?for=family.example" };
        var copy = configured.Copy();

        copy.BackendEnvironment = BackendEnvironment.qa;
        copy.BackendEnvironment = BackendEnvironment.stage;

        Assert.Equal("https://id.family-qa.example/token?for=family-qa.example", copy.TokenEndPoint);
        Assert.DoesNotContain("qa", configured.TokenEndPoint);
    }

    [Theory]
    [InlineData(2048, 1536, 264, "tablet")]
    [InlineData(2400, 1080, 400, "phone")]
    public void The_tracking_header_tells_a_tablet_from_a_phone(int width, int height, float dpi, string device)
    {
        using var game = new HeadlessGame();
        game.World.Screen.Resize(width, height);
        game.World.Screen.Dpi = dpi;
        Assert.Matches($"^K/V;Platform/.*;DeviceType/{device}$", new ZumloFamilyProductSettings { xZumloTrackingParameters = [new("K", "V")] }.XZumloTracking);
    }
}
