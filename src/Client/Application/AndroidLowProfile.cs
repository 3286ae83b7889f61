/*
 * Asks Android for immersive mode when the component starts, gains focus or comes back from a
 * pause. The three event methods go through Note to Dim, which checks the SDK level and hands
 * DimRunable to Android's UI thread. The pause state and the one-time registration are static, so
 * they are shared by all instances and reach that static callback.
 */
namespace Quillfen.Tallyvale;

/// <summary>Keeps Android's bars off the screen, also after every return to the game. Elsewhere it does nothing. Nothing in the game uses this class.</summary>
public sealed class AndroidLowProfile : Component
{
    const int NewestWithoutImmersion = 10;

    static bool registerOnce = true, isPaused;

    static IAndroidBridge? Bridge => World.Current.Application.AndroidBridge;

    protected override void OnStarted() => Note("AndroidLowProfile.Dim()", dims: true);

    protected override void OnPaused(bool paused)
    {
        isPaused = paused;
        Note($"OnApplicationPause {paused}", dims: !paused);
    }

    protected override void OnFocused(bool focused) => Note($"OnApplicationFocus {focused}", dims: focused);

    public static void Log(string msg) => Engine.Log.Info($">>> {msg}");

    public static void Dim()
    {
        if (Bridge is not { } bridge)
            return;
        var level = GetSDKLevel();
        Log($"SDK_INT: {level}");
        // Levels up to 10 stop here, and so does the 0 that GetSDKLevel gives when no level can be
        // read; 11 goes on.
        if (level <= NewestWithoutImmersion)
            return;
        // This handle is released when Dim returns, which may be before DimRunable has run, so
        // that method fetches its own.
        using var activity = bridge.CurrentActivity();
        activity.Call("runOnUiThread", (Action)DimRunable);
    }

    public static int GetSDKLevel()
    {
        using var version = Bridge?.Class("android.os.Build$VERSION");
        var level = version?.Get("SDK_INT") as int? ?? 0;
        Log($"SDK_INT: {level}");
        return level;
    }

    public string? GetRuntimeName()
    {
        using var utility = Bridge?.Class("com.ottermere.util.RuntimeUtil");
        var name = utility?.Call("getCurrentRuntimeValue") as string;
        Log($"Runtime: {name}");
        return name;
    }

    /// <summary>Runs on Android's own thread, when the game may be paused again.</summary>
    public static void DimRunable()
    {
        using var activity = Bridge?.CurrentActivity();
        using var window = activity?.Call("getWindow") as IAndroidObject;
        using var view = window?.Call("getDecorView") as IAndroidObject;
        using var utility = Bridge?.Class("com.ottermere.util.ViewUtil");
        // Leaving here keeps registerOnce true, so a later run can still register the view.
        if (utility == null)
            return;
        if (registerOnce)
            utility.Call("register", view);
        registerOnce = false;
        if (!isPaused)
            utility.Call("setImmersiveModeSticky", view);
    }

    static void Note(string news, bool dims)
    {
        if (Bridge != null)
            Log(news);
        if (dims)
            Dim();
    }
}
