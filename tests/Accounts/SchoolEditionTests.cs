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
