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
        using var home = online ? Household.Online() : new();
        var (before, id) = (home.Manager.Settings.BackendEnvironment, home.Manager.Session.Data.defaultUserId);
        home.Manager.Session.Storage.SetString("Note", "kept");

        home.Link = link;
        home.Restart();

        Assert.Equal(expected, home.Manager.Session.Data.backendEnvironment);
        Assert.Equal(expected == before, home.Manager.Session.Storage.HasKey("Note"));
        Assert.Equal(expected == before, home.Manager.Session.Data.defaultUserId == id);
        Assert.Equal(before, ZumloFamilyProductSettings.Load()!.BackendEnvironment);
    }
}
