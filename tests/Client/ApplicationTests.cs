using Autofac;

namespace Quillfen.Tallyvale.Tests;

public sealed class ApplicationTests
{
    sealed class Sleeper : IApplicationSleepHandler, IApplicationResumeHandler
    {
        public readonly List<string> News = [];

        public void OnApplicationSleep() => News.Add("sleep");

        public void OnApplicationResume(TimeSpan inactivity)
        {
            News.Add($"{inactivity.TotalSeconds:0} s");
            throw new IOException("no network");
        }
    }

    [Fact]
    public void Pause_and_focus_are_one_sleep_and_one_resume_also_after_a_handler_has_failed()
    {
        var sleeper = new Sleeper();
        using var game = new HeadlessGame(builder =>
        {
            builder.RegisterInstance(sleeper).AsImplementedInterfaces();
            builder.RegisterType<ApplicationEventManager>().AsImplementedInterfaces().SingleInstance();
        });
        game.ExpectFault("no network");

        foreach (var seconds in new[] { 6, 2, 3 })
        {
            game.Run(1);
            game.World.SetPaused(true);
            game.Run(seconds);
            game.World.SetPaused(false);
        }

        game.World.SetPaused(true);
        game.WallClock.Suspend(TimeSpan.FromHours(1));
        game.World.SetPaused(false);

        Assert.Equal(["sleep", "6 s", "sleep", "2 s", "sleep", "3 s", "sleep", "3600 s"], sleeper.News);
    }

    sealed class Phone(int level) : IAndroidBridge, IAndroidObject
    {
        public readonly List<string> Calls = [];
        public int Handles;

        public IAndroidObject Class(string name) => CurrentActivity();

        public IAndroidObject CurrentActivity()
        {
            Handles++;
            return this;
        }

        public object? Call(string method, params object?[] arguments)
        {
            if (arguments is [Action runnable])
                runnable();
            else if (arguments is ["missing", 0])
                throw new InvalidOperationException();
            else if (arguments is [string extra])
                return method == "hasExtra" ? extra == "userId" : $"{method} {extra}";
            else if (method.StartsWith("get", StringComparison.Ordinal))
                return CurrentActivity();
            else
                Calls.Add(method);
            return null;
        }

        public object Get(string field) => level;
        public void Set(string field, object? value) { }
        public void Dispose() => Handles--;
    }

    [Theory]
    [InlineData(10, "")]
    [InlineData(19, "register setImmersiveModeSticky setImmersiveModeSticky setImmersiveModeSticky")]
    public void Android_hides_its_bars_at_the_start_and_at_every_return(int level, string calls)
    {
        using var game = new HeadlessGame();
        var phone = new Phone(level);
        game.World.Application.AndroidBridge = phone;
        game.Add(new("Bars") { new AndroidLowProfile() });

        game.Step();
        game.World.SetPaused(true);
        AndroidLowProfile.Dim();
        game.World.SetPaused(false);

        Assert.Equal((calls, 0), (string.Join(' ', phone.Calls), phone.Handles));
    }

    [Fact]
    public void An_app_is_installed_only_where_Android_knows_it()
    {
        using var game = new HeadlessGame();
        Assert.False(AppInstalledChecker.IsAppInstalled("known"));
        var phone = new Phone(19);
        game.World.Application.AndroidBridge = phone;

        Assert.Equal((true, false, 0), (AppInstalledChecker.IsAppInstalled("known"), AppInstalledChecker.IsAppInstalled("missing"), phone.Handles));
    }

    [Theory]
    [InlineData("", "userId", "getString userId")]
    [InlineData("", "QA", null)]
    [InlineData("tallyvale://?userId=7", "userId", "7")]
    public void What_the_link_does_not_say_may_come_with_Androids_intent(string link, string name, string? value)
    {
        using var game = new HeadlessGame();
        var phone = new Phone(19);
        (game.World.Application.AndroidBridge, game.World.Application.LaunchUrl) = (phone, link);

        Assert.Equal((value, 0), (AppInfoUtility.ExtractLaunchParameter(name), phone.Handles));
    }
}
