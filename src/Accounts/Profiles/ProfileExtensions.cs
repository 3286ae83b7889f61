using System.Globalization;
using Vexo.Persistence;

namespace Quillfen.AccountServices;

/// <summary>What the account layer keeps with a profile. A record is made when it is first touched.</summary>
public static class ProfileExtensions
{
    /// <summary>The class of those who play on this device only.</summary>
    public const string LocalGroupId = "local", LocalGroupKey = "Quillfen.Profiles.LocalClassLabel";

    public static string? GetCultureName(this IProfile profile) => profile.Settings().CultureName;
    public static void SetCultureName(this IProfile profile, string? name) => profile.Settings().CultureName = name;
    public static CultureInfo GetCulture(this IProfile profile) => profile.Settings().Culture;
    public static void SetCulture(this IProfile profile, CultureInfo culture) => profile.Settings().Culture = culture;
    public static string? GetAvatar(this IProfile profile) => profile.Settings().Avatar;
    public static void SetAvatar(this IProfile profile, string? avatar) => profile.Settings().Avatar = avatar;
    public static string? GetVersion(this IProfile profile) => profile.Settings().Version;

    public static IEnumerable<GroupInfo> GetGroups(this IProfile profile) => profile.Classes().Groups;
    public static void SetGroups(this IProfile profile, IEnumerable<GroupInfo> groups) => profile.Classes().Groups = groups;
    public static void AddGroup(this IProfile profile, GroupInfo group) => profile.Classes().AddGroup(group);

    public static void AddLocalGroup(this IProfile profile) =>
        profile.AddGroup(new() { Id = LocalGroupId, Name = LegacyLocalizationManager.Text(LocalGroupKey), Code = "" });

    /// <summary>Whether the backend knows the profile.</summary>
    public static bool IsOnline(this IProfile profile) => profile.GetGroups().All(static group => group.Id != LocalGroupId);

    public static bool ContainsProfile(this IProfileManager manager, string id) => manager.Get(id) != null;

    public static IEnumerable<ProfileViewData.Group> GetGroupViewDatas(this IProfile profile) => profile.GetGroups().Select(static group => (ProfileViewData.Group)group);

    public static ProfileViewData ToViewData(this IProfile profile, ProfileAvatarBundle avatarBundle, bool interactable) => new()
    {
        id = profile.Id,
        name = profile.Nickname,
        avatar = avatarBundle.GetAvatar(profile.GetAvatar()),
        interactable = interactable,
        groups = [.. profile.GetGroupViewDatas()],
    };

    static ProfileSettings Settings(this IProfile profile) => profile.GetOrCreate<ProfileSettings>();
    static ProfileGroupMetadata Classes(this IProfile profile) => profile.GetOrCreate<ProfileGroupMetadata>();
}

public static class ProfileStorageUtility
{
    /// <summary>The file of a profile's game, in a product's folder below the data folder.</summary>
    public static string ProfileStoragePath(IProfile profile, string product) =>
        Path.Combine(World.Current.Application.DataFolder, product, Path.GetFileName(StorageUtility.GetProfileSavePath(profile.Id)));

    /// <summary>With all its copies, whether or not the cloud has it: only for a profile that somebody chose to delete.</summary>
    public static void DeleteSavedGame(IProfile profile, IDataStorageManager storages)
    {
        try
        {
            new SafeFile(StorageUtility.GetProfileSavePath(profile.Id)).DeleteWithoutTrace();
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException)
        {
            Log.Warning($"The saved game of {profile} could not be deleted: {e.Message}");
        }
        storages.TellFileReplaced(profile.Id);
    }
}
