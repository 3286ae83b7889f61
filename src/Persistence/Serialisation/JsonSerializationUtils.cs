using System.Globalization;

namespace Vexo.Persistence;

/// <summary>Times as texts, always in universal time. Nothing in the game uses this class.</summary>
public static class JsonSerializationUtils
{
    public static DateTime FromStringUTC(string text) => DateTime.Parse(text, CultureInfo.InvariantCulture).ToUniversalTime();

    public static string ToStringUTC(DateTime date) => date.ToUniversalTime().ToString("yyyy-MM-dd'T'HH:mm:ss.FFF'Z'", CultureInfo.InvariantCulture);

    /// <summary>How far apart two times are, in all.</summary>
    public static double MillisecondsDifference(DateTime a, DateTime b) => Math.Abs((a - b).TotalMilliseconds);
}
