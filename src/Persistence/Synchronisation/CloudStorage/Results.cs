namespace Zumlo.CloudStorage.Models;

/// <summary>Anything that is described by texts under lower-case keys.</summary>
public interface IMetadataHolder
{
    Dictionary<string, string> Metadata { get; }
}

public class MetadataResult : IMetadataHolder
{
    public Dictionary<string, string> Metadata { get; set; } = [];
}

public sealed class ReadResult : MetadataResult
{
    public byte[] File { get; set; } = [];
}

public sealed class UpdateResult : MetadataResult
{
    public string PathToResource { get; set; } = "";
}

public sealed class MetadataListResult
{
    public Dictionary<string, MetadataResult> Inventory { get; set; } = [];
}

/// <summary>A signed address: leave for one operation on one file.</summary>
public sealed class SasResult
{
    public Uri? Token { get; set; }
}
