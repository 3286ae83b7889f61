using System.Globalization;

namespace Zumlo.CloudStorage.Utilities;

/// <summary>How times travel in metadata.</summary>
public static class CloudStorageUtility
{
    public static string SerializeDateTime(DateTime date) => date.ToString("o", CultureInfo.InvariantCulture);

    /// <summary>Reads the form above, the general form of the invariant culture and that of HTTP headers.</summary>
    public static DateTime DeserializeDateTime(string text) => DateTime.Parse(text, CultureInfo.InvariantCulture, DateTimeStyles.RoundtripKind);
}
