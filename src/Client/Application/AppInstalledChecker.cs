namespace Quillfen.Tallyvale;

/// <summary>Tells whether another app is on this Android device. A desktop has none.</summary>
public static class AppInstalledChecker
{
    public static bool IsAppInstalled(string bundleID)
    {
        using var activity = World.Current.Application.AndroidBridge?.CurrentActivity();
        using var packages = activity?.Call("getPackageManager") as IAndroidObject;
        try
        {
            using var info = packages?.Call("getPackageInfo", bundleID, 0) as IAndroidObject;
            return info != null;
        }
        catch (Exception)
        {
            return false; // this is how Android says that it knows no such package
        }
    }
}
