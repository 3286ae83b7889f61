using Vexo.Backend.Browser;

namespace Zumlo.Family.Login;

/// <summary>Where the text of the shared keystore lies.</summary>
public interface ISharedLoginStorage
{
    string? GetUsersListJson();
    void SetUsersListJson(string json);
}

/// <summary>With Android's plugin. A desktop has no such place: it holds nothing, and keeps nothing.</summary>
public sealed class SharedLoginStorage : ISharedLoginStorage
{
    const string PluginName = "com.zumlo.sharedlogin.ZumloSharedLoginStorage";

    public string? GetUsersListJson() => (string?)CallPlugin(nameof(GetUsersListJson));

    public void SetUsersListJson(string json) => CallPlugin(nameof(SetUsersListJson), json);

    static object? CallPlugin(string method, params object?[] arguments) =>
        World.Current.Application.AndroidBridge == null ? null : AndroidPlugin.Call(PluginName, method, (_, activity) => [activity, .. arguments]);
}

/// <summary>In memory.</summary>
public sealed class SharedLoginStorageStub(string? text = null) : ISharedLoginStorage
{
    public string? GetUsersListJson() => text;
    public void SetUsersListJson(string json) => text = json;
}
