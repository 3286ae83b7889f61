using Newtonsoft.Json;

namespace Vexo.Persistence;

/// <summary>The content of a storage. Profile files hold the dictionary, the app-wide file two lists of equal order.</summary>
public sealed class DataPersistenceObjectModel : IEngineJsonHooks
{
    // A text without its members is no storage, and must not pass for an empty one.
    [JsonProperty(Required = Required.Always)]
    Dictionary<string, object?> _data = [];

    [JsonIgnore, JsonRequired]
    List<string> dataKeys = [];

    [JsonIgnore, JsonRequired]
    List<object?> dataValues = [];

    [NonSerialized]
    bool shouldRecreateDictionary;

    public Dictionary<string, object?> GetData()
    {
        if (shouldRecreateDictionary)
        {
            _data = dataKeys.Zip(dataValues).ToDictionary(entry => entry.First, entry => entry.Second);
            dataKeys.Clear();
            dataValues.Clear();
            shouldRecreateDictionary = false;
        }
        return _data;
    }

    /// <summary>A place for a breakpoint. It logs nothing: a storage can hold a sign-in.</summary>
    public void DumpData(string where) { }

    void IEngineJsonHooks.BeforeSerialize()
    {
        dataKeys = [.. GetData().Keys];
        dataValues = [.. GetData().Values];
    }

    void IEngineJsonHooks.AfterDeserialize() => shouldRecreateDictionary = true;
}
