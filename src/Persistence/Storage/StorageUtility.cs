using System.Globalization;
using System.Text;

namespace Vexo.Persistence;

/// <summary>Where the game's storages lie.</summary>
public static class StorageUtility
{
    const int LongestName = 180; // a file system takes 255 bytes, and what is kept aside gets a longer name

    public static string GetAppSavePath() => GetPath("app.json");

    public static string GetProfileSavePath(string profileId) => GetPath($"profile_{ToFileName(profileId)}.json");

    static string GetPath(string file) => Path.Combine(World.Current.Application.DataFolder, DataFolder.Saves, file);

    /// <summary>
    /// An id as part of a file name. Ids come from servers and from old saves: what could lead out of the folder,
    /// or what some file system refuses, is written as "%" and its number. Every other id stays as it is.
    /// </summary>
    internal static string ToFileName(string id)
    {
        var name = new StringBuilder();
        for (var i = 0; i < id.Length; i++)
            if (char.IsControl(id[i]) || "/\\:*?\"<>|".Contains(id[i]) || LooksEncoded(id.AsSpan(i)))
                name.Append(CultureInfo.InvariantCulture, $"%{(int)id[i]:X2}");
            else
                name.Append(id[i]);
        return Encoding.UTF8.GetByteCount(name.ToString()) <= LongestName
            ? name.ToString()
            : throw new ArgumentException("This profile id is too long for a file name.", nameof(id));
    }

    // Or two ids could share one file.
    static bool LooksEncoded(ReadOnlySpan<char> text) =>
        text is ['%', var high, var low, ..] && char.IsAsciiHexDigit(high) && char.IsAsciiHexDigit(low);
}
