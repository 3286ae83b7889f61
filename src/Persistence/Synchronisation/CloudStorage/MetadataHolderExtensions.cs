/*
 * Reads raw or parsed values out of a holder's metadata dictionary and separates the two
 * timestamps, createdon and last-modified, from the entries that may be sent. The date and number
 * getters parse the stored text on each call, so a malformed value throws a FormatException.
 * GetUnmanagedMetadata leaves the holder as it is, whereas CleanManagedMetadataFields removes the
 * timestamps from it, after which their getters throw.
 */
using System.Globalization;
using Zumlo.CloudStorage.Models;
using static Zumlo.CloudStorage.Utilities.Constants;

namespace Zumlo.CloudStorage;

/// <summary>The entries of a file's metadata by name. A missing one is a <see cref="KeyNotFoundException"/>.</summary>
public static class MetadataHolderExtensions
{
    // The storage sets these itself at every write; nobody sends them.
    static readonly string[] managedMetadataFields = [MetadataField.CreatedOn, MetadataField.LastModified];

    public static string GetIdentifier(this IMetadataHolder holder) => holder.Metadata[MetadataField.Identifier];
    public static string GetETag(this IMetadataHolder holder) => holder.Metadata[MetadataField.ETag];
    public static string GetMD5Hash(this IMetadataHolder holder) => holder.Metadata[MetadataField.Md5Hash];
    public static string GetContentLength(this IMetadataHolder holder) => holder.Metadata[MetadataField.ContentLength];
    public static string GetContentType(this IMetadataHolder holder) => holder.Metadata[MetadataField.ContentType];
    public static string GetLastModified(this IMetadataHolder holder) => holder.Metadata[MetadataField.LastModified];
    public static string GetCreatedOn(this IMetadataHolder holder) => holder.Metadata[MetadataField.CreatedOn];
    public static string GetFileName(this IMetadataHolder holder) => holder.Metadata[MetadataField.FileName];
    public static string GetContentMD5(this IMetadataHolder holder) => holder.Metadata[MetadataField.ContentMD5];
    public static string GetAppVersion(this IMetadataHolder holder) => holder.Metadata[MetadataField.AppVersion];

    /// <summary>
    /// The Kind follows the text: a trailing Z gives Utc, an offset such as +02:00 is converted to
    /// Local, and no zone gives Unspecified.
    /// </summary>
    public static DateTime GetCreatedOnDateTime(this IMetadataHolder holder) => Utilities.CloudStorageUtility.DeserializeDateTime(holder.GetCreatedOn());
    /// <summary>
    /// Comparing DateTime values ignores their Kind, so GetLastModifiedUtc is the one for ordering
    /// files: 12:00+02:00 is 10:00 there, but local time here.
    /// </summary>
    public static DateTime GetLastModifiedDateTime(this IMetadataHolder holder) => Utilities.CloudStorageUtility.DeserializeDateTime(holder.GetLastModified());

    /// <summary>For comparing. A date that names no zone counts as universal.</summary>
    public static DateTime GetLastModifiedUtc(this IMetadataHolder holder) =>
        DateTime.Parse(holder.GetLastModified(), CultureInfo.InvariantCulture, DateTimeStyles.AssumeUniversal | DateTimeStyles.AdjustToUniversal);

    /// <summary>
    /// A number beyond the range of int throws an OverflowException rather than wrapping.
    /// </summary>
    public static int GetDataFormatInt(this IMetadataHolder holder) => int.Parse(holder.Metadata[MetadataField.DataFormatInt], CultureInfo.InvariantCulture);
    public static int DataGeneration(this IMetadataHolder holder) => int.Parse(holder.Metadata[MetadataField.DataGeneration], CultureInfo.InvariantCulture);

    /// <summary>What may be sent of the metadata: the very dictionary when all of it may.</summary>
    public static Dictionary<string, string> GetUnmanagedMetadata(this IMetadataHolder holder) =>
        managedMetadataFields.Any(holder.Metadata.ContainsKey)
            ? new(holder.Metadata.Where(static entry => !managedMetadataFields.Contains(entry.Key)))
            : holder.Metadata;

    /// <summary>
    /// Changes the holder's own dictionary, which whoever shares it will see, and returns the
    /// holder in its own type so that calls can be chained.
    /// </summary>
    public static T CleanManagedMetadataFields<T>(this T holder) where T : IMetadataHolder
    {
        // Remove ignores a missing key, so a second call changes nothing.
        foreach (var field in managedMetadataFields)
            holder.Metadata.Remove(field);
        return holder;
    }
}
