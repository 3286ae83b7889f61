using ZumloFamily.Profiles;

namespace Zumlo.Family;

public enum IOSBrowserTestSettings { Default = -1, VisibleStatusBars = 0, Fullscreen = 1 }

public enum AndroidBrowserTestSettings { Default = -1, ExternalBrowserApp = 0, Fullscreen = 1 }

/// <summary>A tester's switches. The composition reads them once, so they must be set before the first family scene.</summary>
public sealed class TestSettings
{
    public bool freshStart;

    /// <summary>The one switch that also counts outside the test mode.</summary>
    public bool useTestAnalytics;

    public string amplitudeTestAPIKey = "";
    public BackendEnvironment backendEnvironment;
    public ProfileSystemInstaller.SyncMode profileSystemInstallationSyncMode;

    /// <summary>What the shared keystore holds in the stub environment.</summary>
    public string? sharedLoginJsonUsersList;

    public IOSBrowserTestSettings iosBrowserSettings = IOSBrowserTestSettings.Default;
    public AndroidBrowserTestSettings androidBrowserSettings = AndroidBrowserTestSettings.Default;

    /// <summary>The test mode.</summary>
    public bool TestEnvironment { get; set; }

    /// <summary>Leaves the key and the keystore as they are.</summary>
    public void Reset()
    {
        TestEnvironment = freshStart = useTestAnalytics = false;
        (backendEnvironment, profileSystemInstallationSyncMode) = (BackendEnvironment.production, ProfileSystemInstaller.SyncMode.Synchronized);
        (iosBrowserSettings, androidBrowserSettings) = (IOSBrowserTestSettings.Default, AndroidBrowserTestSettings.Default);
    }
}
