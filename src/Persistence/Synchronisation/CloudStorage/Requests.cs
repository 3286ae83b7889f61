namespace Zumlo.CloudStorage.Models;

public class CreateRequest
{
    public byte[] File { get; set; } = [];
    public string ContentType { get; set; } = "application/octet-stream";

    /// <summary>The caller's own entries, with keys in lower case.</summary>
    public Dictionary<string, string>? Metadata { get; set; }
}

public sealed class UpdateRequest : CreateRequest
{
    /// <summary>Names the version to replace.</summary>
    public string Identifier { get; set; } = "";
}

public sealed class DeleteRequest
{
    public string Md5HashOfFileToDelete { get; set; } = "";
}
