using Autofac;

namespace Zumlo.Family;

/// <summary>Lets a tester set the switches, and then starts the family layer with them. Nothing here may ask for the manager before.</summary>
public sealed class TestConfigurationView(TestSettings testSettings) : Component
{
    readonly Toggle clearDataToggle = new(), useTestAnalytics = new();
    readonly Dropdown iosBrowserSetting = new(), androidBrowserSetting = new(), backendDomains = new(), profileSynchronizationModes = new();
    readonly Button startButton = new();

    public static SceneDefinition Scene { get; } = new(FamilyScenes.TestConfiguration, static scope =>
        [new("Main Camera", z: -20) { new Camera() }, Station.Landscape(), new TestConfigurationView(scope.Resolve<TestSettings>()).Build()]);

    SceneObject Build() => Overlay(
        Dialog("Test configuration", 11,
            Labelled("Clear data", Switch(clearDataToggle).Named("ClearData")),
            Labelled("Test analytics", Switch(useTestAnalytics).Named("TestAnalytics")),
            Labelled("iOS browser", Dropdown(iosBrowserSetting).Named("IosBrowser")),
            Labelled("Android browser", Dropdown(androidBrowserSetting).Named("AndroidBrowser")),
            Labelled("Backend", Dropdown(backendDomains).Named("Backend")),
            Labelled("Profiles", Dropdown(profileSynchronizationModes).Named("Profiles")),
            Button(startButton, "Start", ButtonColour.Green, icon: "play")
        ).Gap(0.2f)
    ).Named("TestConfiguration").With(this);

    protected override void OnStarted()
    {
        testSettings.Reset();
        clearDataToggle.Changed.Subscribe(this, isOn => testSettings.freshStart = isOn);
        useTestAnalytics.Changed.Subscribe(this, isOn => testSettings.useTestAnalytics = isOn);
        Offer(iosBrowserSetting, testSettings.iosBrowserSettings, chosen => testSettings.iosBrowserSettings = chosen);
        Offer(androidBrowserSetting, testSettings.androidBrowserSettings, chosen => testSettings.androidBrowserSettings = chosen);
        Offer(backendDomains, testSettings.backendEnvironment, chosen => testSettings.backendEnvironment = chosen);
        Offer(profileSynchronizationModes, testSettings.profileSystemInstallationSyncMode, chosen => testSettings.profileSystemInstallationSyncMode = chosen);
        startButton.Clicked.Subscribe(this, _ => SceneTransitioner.Start(() =>
        {
            testSettings.TestEnvironment = true;
            return World.Scenes.Load(FamilyScenes.Intro);
        }));
    }

    void Offer<T>(Dropdown list, T first, Action<T> choose) where T : struct, Enum
    {
        var values = Enum.GetValues<T>();
        (list.Options, list.Value) = (Enum.GetNames<T>(), Array.IndexOf(values, first));
        list.Changed.Subscribe(this, place => choose(values[place]));
    }
}
