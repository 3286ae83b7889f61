namespace Zumlo.CloudStorage.Config;

/// <summary>Where the storage server is, in each phase of its making.</summary>
public interface ICloudStorageConfig
{
    string AuthToken { get; }
    string Uri { get; }
    string GetUri(CloudStorageConfig.StagingPhase phase);
}

public sealed class CloudStorageConfig : ICloudStorageConfig
{
    public enum StagingPhase { Local = 0, Development = 1, Production = 2 }

    public string authToken = "";
    public StagingPhase stagingPhase;
    public string localUri = "", developmentUri = "", productionUri = "";

    public string AuthToken { get => authToken; set => authToken = value; }
    public string Uri => GetUri(stagingPhase);

    public string GetUri(StagingPhase phase) => phase switch
    {
        StagingPhase.Production => productionUri,
        StagingPhase.Development => developmentUri,
        _ => localUri,
    };
}

/// <summary>A configuration as a settings record of its own.</summary>
public sealed class CloudStorageScriptableConfig : ICloudStorageConfig
{
    public CloudStorageConfig config = new();

    public string AuthToken => config.AuthToken;
    public string Uri => config.Uri;

    public string GetUri(CloudStorageConfig.StagingPhase phase) => config.GetUri(phase);
}
