using Quillfen.Net.Http;
using Vexo.Backend.OAuth;
using Vexo.Backend.UserBackend;
using Vexo.Persistence;

namespace Quillfen.Tallyvale.Tests;

public sealed class BackendRecordTests : IDisposable
{
    readonly HeadlessGame game = new();

    public void Dispose() => game.Dispose();

    [Fact]
    public void A_token_is_stored_with_its_eight_keys_and_expires_just_after_its_time()
    {
        var token = new AuthorizationToken("a", 60, "r", "x y", "Bearer");
        Assert.Equal(
            """{"access_token":"a","expires_in":60,"issued_at":0,"refresh_token":"r","scope":"x y","token_type":"Bearer","id_token":"","device_secret":""}""",
            new JsonSerializor().Serialize(token));
        Assert.True(token.Expired);

        token.Refresh(token);
        game.WallClock.Advance(TimeSpan.FromSeconds(60));
        Assert.False(token.Expired);
        game.Step();
        Assert.True(token.Expired);
        Assert.True(new AuthorizationToken { issued_at = long.MinValue, expires_in = -1 }.Expired);
    }

    [Theory]
    [InlineData("", "app://oauth/callback")]
    [InlineData("new://back", "new://back")]
    public void The_older_form_of_the_redirect_is_folded_in(string redirect, string expected) =>
        Assert.True(new OAuthSettings { redirectUri = redirect, customUriScheme = "app", redirectPath = "oauth/callback" }.Clone()
            is { customUriScheme: "", redirectPath: "", scope: ["public"] } copy && copy.redirectUri == expected);

    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void An_activity_report_keeps_its_date_and_achievements_in_both_forms(bool engineForm)
    {
        ISerializor<string> serializer = engineForm ? new EngineJsonSerializor() : new JsonSerializor();
        var report = new ActivityReport { activity = "apples", errorsPerStep = [0, 2], reportedAt = Clock.UtcNow.AddTicks(7), achievements = new() { ["ten"] = true } };

        var read = serializer.Deserialize<ActivityReport>(serializer.Serialize(report));

        Assert.Equal((report, report.GetHashCode()), (read, read.GetHashCode()));
        Assert.NotEqual(report with { errorsPerStep = null }, read);
        Assert.Equal(Clock.LocalNow, serializer.Deserialize<ActivityReport>("""{"serializableReportedAt":"soon"}""").reportedAt);
    }

    [Theory]
    [InlineData("?a=1&b=x+y%21", "a=1&b=x+y!")]
    [InlineData("a=1&b=é=&a=2", "a=1&a=2&b=%c3%a9%3d")]
    [InlineData("a=1&", "a=1&")]
    [InlineData("%u00e9=%zz&100%", "%c3%a9=%25zz&100%25")]
    [InlineData("a=%uD800", "a=%ef%bf%bd")]
    [InlineData("?", "")]
    public void A_query_is_read_and_written_back(string query, string written) => Assert.Equal(written, HttpUtility.ParseQueryString(query).ToString());

    [Fact]
    public void Base64_for_addresses_has_no_padding_and_comes_back() =>
        Assert.Equal(("-_8", "FBFF"), (Base64Url.Encode([0xFB, 0xFF]), Convert.ToHexString(Base64Url.Decode("-_8"))));

    [Fact]
    public void The_list_of_ports_is_read_line_by_line()
    {
        const string output = "  Proto  Local Address  Foreign Address  State  PID\r\n  TCP  [::]:8080  [::]:0  LISTENING  1234\r\n  UDP  0.0.0.0:53  *:*  99\r\n";

        Assert.Equal([("TCPv6", 8080, "LISTENING", 1234), ("UDPv4", 53, "", 99)],
            OSUtils.ParseNetstatOutput(output).Select(static port => (port.protocol, port.port_number, port.state, port.pid)));
        Assert.Single(OSUtils.ParseNetstatOutput(output, "1234", "LISTENING"));
    }
}
