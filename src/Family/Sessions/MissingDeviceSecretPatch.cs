namespace Zumlo.Family;

/// <summary>Mends a session of an older release, which kept the device's secret only inside the token.</summary>
public static class MissingDeviceSecretPatch
{
    public static Task Patch(ZumloFamilyManager manager)
    {
        try
        {
            var data = manager.Session.Data;
            if (manager.LoginAccessController.LoggedIn && string.IsNullOrEmpty(data.deviceSecret) && !string.IsNullOrWhiteSpace(data.token?.device_secret))
            {
                (data.deviceSecret, data.idToken) = (data.token.device_secret, data.token.id_token);
                manager.Session.Save();
            }
            return Task.CompletedTask;
        }
        catch (Exception e)
        {
            return Task.FromException(e);
        }
    }
}
