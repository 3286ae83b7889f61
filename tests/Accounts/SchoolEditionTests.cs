using Newtonsoft.Json.Linq;
using Quillfen.Tallyvale.Tests.Service;

namespace Quillfen.Tallyvale.Tests;

public sealed class SchoolEditionTests
{
    [Fact]
    public void As_shipped_it_names_every_address_that_it_lacks()
    {
        var sentence = Assert.Throws<SettingException>(static () => AccountSettings.Of(Edition.Load("school", ContentFolder.Find()))).Message;

        Assert.All(["backend.host", "authorizationEndpoint", "tokenEndpoint", "sessionDestructionEndpoint", "connectionChecker.endpoint"], name => Assert.Contains(name, sentence));
    }

    [Theory]
    [InlineData("backend.host", "http://school.example")]
    [InlineData("backend.oauthSettings.sessionDestructionEndpoint", "file:///etc/passwd")]
    [InlineData("backend.oauthSettings.clientId", "")]
    [InlineData("oAuthOverride.desktopRedirectUri", "https://school.example/back")]
    public void A_setting_that_is_of_no_use_or_not_safe_ends_the_start(string setting, string value)
    {
        var edition = SchoolComputer.Settings(TestService.Fresh(), accounts => accounts.SelectToken(setting)!.Replace(value));

        Assert.Contains($"\"accounts.{setting}\"", Assert.Throws<SettingException>(() => AccountSettings.Of(edition)).Message);
    }

    [Fact]
    public void As_shipped_it_has_each_child_asked_for_its_name_though_the_browser_remembers_the_last_one()
    {
        var shipped = JObject.Parse(File.ReadAllText(Path.Combine(ContentFolder.Find(), "editions", "school.json")));
        var parameters = shipped.SelectToken("accounts.backend.oauthSettings.additionalAuthorizationParameters") ?? new JArray();
        using var pc = new SchoolComputer(TestService.Fresh(), accounts => accounts.SelectToken("backend.oauthSettings")!["additionalAuthorizationParameters"] = parameters);
        pc.Board("mia");

        var page = pc.Game.Await(OAuthServer.Open(pc.Game.OpenedPages[^1]));

        Assert.Contains("Who are you?", pc.Game.Await(page.Content.ReadAsStringAsync(TestContext.Current.CancellationToken)));
    }

    [Theory]
    [InlineData("teacher", "Tilda")]
    [InlineData("mia", "Mia")]
    public void The_settings_that_the_test_service_offers_let_people_in(string person, string name)
    {
        using var pc = new SchoolComputer(TestService.Fresh());

        pc.SignIn(person);

        Assert.Contains(name, pc.Login.CurrentUser!.UserName);
    }
}
