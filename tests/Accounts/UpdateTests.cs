using Quillfen.AccountServices.AppVersion;
using Quillfen.AccountServices.AppVersion.Releases;
using Quillfen.AccountServices.AppVersion.UpdateNotifier;
using Quillfen.Tallyvale.Tests.Service;
using Vexo.Persistence;
using static Quillfen.AccountServices.AppVersion.UpdateNotifier.AppUpdateNotifierViewState;

namespace Quillfen.Tallyvale.Tests;

public sealed class UpdateTests
{
    readonly TestService service = TestService.Fresh();

    [Fact]
    public void A_release_is_news_until_a_teacher_has_read_of_it()
    {
        using var pc = new SchoolComputer(service).WithTeacher();
        Assert.Equal(UpToDate, Notice());

        Announce("1.5.0");
        Assert.Equal(AvailableUpdate, Notice());
        pc.Resolve<TeacherMode>().Active = false;
        pc.Push("Update");
        Assert.Equal(AvailableUpdate, Notice());

        pc.Resolve<TeacherMode>().Active = true;
        pc.Push("Update");
        pc.See("Version 1.5.0 is ready");
        pc.Push("All right");
        pc.Restart(() => service.Get<Releases>().Versions = []);
        pc.Open(AccountScenes.MainMenu);
        Assert.Equal(AvailableUpdateSeen, Notice());

        Announce("1.3.0");
        Assert.Equal(AvailableUpdateSeen, Notice());
        Announce("1.10");
        Assert.Equal(AvailableUpdate, Notice());

        AppUpdateNotifierViewState Notice() => pc.Resolve<IAppUpdateNotifierView>().State;

        void Announce(string version)
        {
            service.Get<Releases>().Versions = [version];
            pc.Game.Await(pc.Resolve<AppVersionManager>().RefreshAsync());
        }
    }

    [Theory]
    [InlineData("0.9.0", true, "1.0.0")]
    [InlineData("1.0", true, "1.0.0")]
    [InlineData("2.0.0", false, "2.0.0")]
    [InlineData("damaged", false, "1.0.0")]
    public void The_first_start_of_a_higher_version_is_noticed(string stored, bool isNew, string current)
    {
        using var room = new Classroom();
        var storage = room.Resolve<IFullDataStorage>();
        storage.Set("AppVersion", new AppVersionManager.State(stored));
        var versions = new AppVersionManager(storage, room.Resolve<IAppReleaseService>());

        versions.Initialize();

        Assert.Equal((isNew, current), (versions.NewVersionStartup, $"{storage.Get<AppVersionManager.State>("AppVersion")!.CurrentVersion.Value}"));
    }

    [Theory]
    [InlineData("cut", "AppVersionManager exception: no internet connection")]
    [InlineData("500", "AppVersionManager exception. WebRequestException")]
    [InlineData("garbage", "AppVersionManager exception. JsonReaderException")]
    public void A_release_service_in_trouble_is_only_logged(string trouble, string line)
    {
        using var pc = new SchoolComputer(service);
        service.Troubles.Add("/releases", Trouble.Named(trouble));

        pc.Game.Await(pc.Resolve<AppVersionManager>().RefreshAsync());

        Assert.True(pc.Logged(line));
    }

    [Fact]
    public void Releases_are_read_from_their_files()
    {
        using var pc = new SchoolComputer(service);
        var releases = pc.Resolve<IAppReleaseService>();
        Assert.Empty(pc.Game.Await(releases.GetReleases("a/b")));
        Assert.Equal("ios", Assert.Throws<NoReleaseException>(() => pc.Game.Await(releases.GetRelease("app", Platform.IPhone, "latest"))).platform);

        service.Get<Releases>().Versions = ["1.0.0", "1.2.0"];
        Assert.Equal(["1.0.0", "1.2.0"], pc.Game.Await(releases.GetReleases("app", Platform.Mac)).Select(static release => release.Version));
        Assert.Equal("app: release 1.2.0 for mac (05/04/2026)", pc.Game.Await(releases.GetLatestRelease("app", "mac")).ToString());
    }
}
