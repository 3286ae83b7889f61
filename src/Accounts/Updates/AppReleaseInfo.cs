using System.Globalization;
using System.Runtime.Serialization;
using Newtonsoft.Json;

namespace Quillfen.AccountServices.AppVersion.Releases;

/// <summary>One published release. Its fields are the members of the service's files.</summary>
[JsonObject(MemberSerialization.OptIn)]
public sealed class AppReleaseInfo
{
    [JsonProperty]
    string? bundle_id, version, released_at, operating_system;

    [JsonConstructor]
    AppReleaseInfo() { }

    public AppReleaseInfo(string bundleId, string version, DateTime releasedAt, string operatingSystem)
    {
        (bundle_id, this.version, ReleasedAt, operating_system) = (bundleId, version, releasedAt, operatingSystem);
        released_at = releasedAt.ToString("o", CultureInfo.InvariantCulture);
    }

    public string? BundleId => bundle_id;
    public string? Version => version;
    public DateTime ReleasedAt { get; private set; }
    public string? OperatingSystem => operating_system;

    public override string ToString() => string.Create(CultureInfo.InvariantCulture, $"{BundleId}: release {Version} for {OperatingSystem} ({ReleasedAt:d})");

    [OnDeserialized]
    void ReadDate(StreamingContext context) => ReleasedAt = DateTime.Parse(released_at ?? "", CultureInfo.InvariantCulture, DateTimeStyles.RoundtripKind);
}

/// <summary>The service has no file for what was asked.</summary>
public sealed class NoReleaseException(string? message = null, string bundleId = "", string platform = "", Exception? inner = null) : Exception(message, inner)
{
    public readonly string bundleId = bundleId, platform = platform;

    public NoReleaseException(string? message, Exception inner) : this(message, "", "", inner) { }
}
