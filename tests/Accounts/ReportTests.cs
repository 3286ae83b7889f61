using Newtonsoft.Json.Linq;
using Quillfen.Accessibility;
using Quillfen.Tallyvale.Tests.Service;

namespace Quillfen.Tallyvale.Tests;

/// <summary>What the makers get to hear: reports of trouble, and analytics.</summary>
public sealed class ReportTests
{
    readonly TestService service = TestService.Fresh();

    IEnumerable<DiagnosticsReport> Reports => service.Get<DiagnosticsRoutes>().Reports;

    [Fact]
    public void A_report_goes_only_with_consent_and_holds_no_token()
    {
        using var pc = new SchoolComputer(service).WithTeacher();
        AskToReport(pc);
        pc.Push("No");
        Assert.Empty(service.RequestsTo(DiagnosticsRoutes.Path));

        pc.Push("Send a report");
        pc.Push("Yes");
        pc.See("The report has been sent");

        var report = Assert.Single(Reports);
        Assert.Equal(("teacher", "Sent from MainMenu", "teacher", "Teacher", "none"),
            (report.Sender, report.Fields["message"], report.Fields["userId"], report.Fields["userType"], report.Fields["currentProfile"]));
        Assert.Contains("access_token", report.Files["app.json"]);
        Assert.Empty(service.SecretsIn(string.Join('\n', report.Files.Values.Concat(report.Fields.Values))));
        Assert.True(pc.Logged("Event: Send Diagnostic Report"));
    }

    [Theory]
    [InlineData("cut", "There is no internet connection")]
    [InlineData("500", "Something went wrong")]
    public void A_report_that_fails_says_why(string trouble, string message)
    {
        using var pc = new SchoolComputer(service).WithTeacher();
        service.Troubles.Add(DiagnosticsRoutes.Path, Trouble.Named(trouble));
        AskToReport(pc);

        pc.Push("Yes");

        pc.See(message);
        Assert.False(pc.Logged("Send Diagnostic Report"));
    }

    [Fact]
    public void A_report_also_comes_from_somebody_whose_sign_in_has_run_out()
    {
        using var pc = new SchoolComputer(service).WithTeacher();
        service.OAuth.ExpireAccessTokens();
        AskToReport(pc);

        pc.Push("Yes");

        pc.See("The report has been sent");
        Assert.Equal("teacher", Assert.Single(Reports).Fields["userId"]);
    }

    [Fact]
    public void A_report_says_so_too_when_another_program_holds_a_file_that_belongs_to_it()
    {
        using var pc = new SchoolComputer(service).WithTeacher();
        using var held = File.Open(Path.Combine(pc.Folder, "data", "app.json"), FileMode.Open, FileAccess.ReadWrite, FileShare.None);
        AskToReport(pc);

        pc.Push("Yes");

        pc.See("Something went wrong");
    }

    [Fact]
    public void The_link_of_the_support_sends_a_report_at_the_very_first_start()
    {
        using var pc = new SchoolComputer(service, install: static _ => World.Current.Application.LaunchUrl = "tallyvale://diagnostics?code=hush");

        pc.See("The report has been sent");

        Assert.Equal(("Send report from deep link", "none"), (Reports.Single().Fields["message"], Reports.Single().Fields["userId"]));
        Assert.False(pc.Logged("hush"));
    }

    [Fact]
    public void A_crash_would_name_user_and_profile_until_the_logout()
    {
        using var pc = new SchoolComputer(service);
        var metadata = pc.Game.World.Application.CrashMetadata;
        pc.SignIn("mia");
        Assert.Equal(("mia", "Student", "mia"), (metadata["userid"], metadata["usertype"], metadata["currentProfile"]));

        pc.Game.Await(pc.Login.ForceLogout());

        Assert.Equal(("none", "none", "none"), (metadata["userid"], metadata["usertype"], metadata["currentProfile"]));
    }

    [Fact]
    public void Analytics_reach_their_service_where_an_edition_names_one()
    {
        var analytics = service.Get<AnalyticsRoutes>();
        using var pc = new SchoolComputer(service, settings =>
            settings["analytics"] = new JObject { ["endpoint"] = analytics.Endpoint, ["ApiKey"] = AnalyticsRoutes.ApiKey, ["minEventPerBatch"] = 1 }).WithTeacher();
        pc.GoToGreenhouse();
        pc.Profiles.Current = pc.Bring();
        pc.Profiles.Remove(pc.Profiles.Current);

        pc.Game.WaitFor(() => analytics.EventNames.Contains("Remove Profile"));

        Assert.Equal(["Navigate Menu", "Load Scene", "Add Profile", "Select Profile", "Remove Profile"], analytics.EventNames.TakeLast(5));
        var last = analytics.Batches.Last()[^1]!;
        Assert.Equal(("teacher", "Teacher", "0"), ($"{last["user_id"]}", $"{last["user_properties"]!["user_type"]}", $"{last["user_properties"]!["profile_count"]}"));
    }

    [Fact]
    public void A_chosen_language_and_a_start_with_the_screen_reader_are_told()
    {
        using var room = new Classroom();
        Assert.False(room.Logged("Launch With Accessibility"));
        room.Resolve<AccessibilityManager>().SetEnable(true);
        room.Restart();
        Assert.True(room.Logged("Launch With Accessibility"));

        room.Press("gear");
        room.Press("Language");
        room.Press("Deutsch");

        Assert.True(room.Logged("Select Locale with properties [culture_name] = de-DE"));
    }

    static void AskToReport(SchoolComputer pc)
    {
        pc.Push("gear");
        pc.Push("Send a report");
        pc.See("Send a report to the makers");
    }
}
