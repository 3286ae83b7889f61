using Quillfen.Tallyvale;

namespace Zumlo.Profiles.Synchronization;

public static class ProfileCloudStorageExtensions
{
    /// <summary>Where one of a profile's files lies in its user's cloud storage.</summary>
    public static string GetCloudResourcePath(this IProfile profile, string resource) => $"{profile.Id}/{BuildEnv.instance.GetBundleId()}/{resource}";
}
