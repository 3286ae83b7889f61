using Newtonsoft.Json;

namespace Zumlo.Family.Login;

// The shared keystore. Other apps write it too, so every change begins with a fresh read.
public sealed partial class LoginAccessController
{
    SharedLoginUsersList? cachedSharedUsersList;

    public SharedLoginUsersList GetUsersFromSharedKeystore(bool clearCache, string backendEnvironment)
    {
        if (clearCache || cachedSharedUsersList == null)
            cachedSharedUsersList = ReadKeystore();
        return string.IsNullOrEmpty(backendEnvironment) ? cachedSharedUsersList : cachedSharedUsersList.Where(user => user.environment == backendEnvironment);
    }

    public void AddUserToSharedKeystore(SharedLoginUser user)
    {
        Log.Info($"AddUserToSharedKeystore  userToAdd.uuid:{user.uuid}   userToAdd.username:{user.username}");
        if (GetSharedLoginUserExtension.FlawOf(user) != null)
            return;
        var others = KeystoreWithout(user.uuid);
        WriteKeystore(user.IsStubUser ? new(others.users, [user, .. others.stubUsers]) : new([user, .. others.users], others.stubUsers));
    }

    public void RemoveUserFromSharedKeystore(string? uuid) => WriteKeystore(KeystoreWithout(uuid));

    public void ClearSharedKeystore()
    {
        Log.Info(nameof(ClearSharedKeystore));
        sharedLoginStorage.SetUsersListJson("""{"users":[],"stubUsers":[]}""");
    }

    SharedLoginUsersList KeystoreWithout(string? uuid) => GetUsersFromSharedKeystore(clearCache: true, "").Where(user => user.uuid != uuid);

    SharedLoginUsersList ReadKeystore()
    {
        try
        {
            return SharedLoginUsersList.Parse(sharedLoginStorage.GetUsersListJson());
        }
        catch (JsonException)
        {
            Log.Error("failed to parse use sharedLoginUsersList");
            ClearSharedKeystore();
            return new([], []);
        }
    }

    void WriteKeystore(SharedLoginUsersList list) => sharedLoginStorage.SetUsersListJson(JsonConvert.SerializeObject(cachedSharedUsersList = list));
}
