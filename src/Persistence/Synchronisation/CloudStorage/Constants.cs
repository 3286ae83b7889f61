/*
 * Holds the metadata keys, header names and error text that the cloud storage code matches letter
 * for letter. Metadata keys stay in lower case because CloudStorageUtility.AssertLowerCaseKeys
 * throws on one that contains an upper-case letter.
 */
namespace Zumlo.CloudStorage.Utilities;

/// <summary>The words that the cloud storage and this program share.</summary>
public static class Constants
{
    public static class MetadataField
    {
        public const string Identifier = "identifier";
        public const string Md5Hash = "md5hash";
        public const string FileName = "filename";
        public const string AppVersion = "app_version";
        /// <summary>
        /// MetadataHolderExtensions parses the text under this key and the next as an int in the
        /// invariant culture.
        /// </summary>
        public const string DataFormatInt = "data_format_int";
        public const string DataGeneration = "data_generation";
        public const string ETag = "etag";
        public const string CreatedOn = "createdon";
        public const string LastModified = "last-modified";
        public const string ContentLength = "content-length";
        public const string ContentMD5 = "content-md5";
        public const string ContentType = "content-type";
    }

    /// <summary>Names of the blob store's headers.</summary>
    public static class Header
    {
        /// <summary>Stands before each of the caller's own keys.</summary>
        public const string Metadata = "x-ms-meta-";

        public const string BlobType = "x-ms-blob-type";
        public const string IfMatch = "if-match";
        public const string ContentLength = "content-length";
        public const string LastModified = "last-modified";
        public const string ContentMD5 = "content-md5";
        public const string ETag = "etag";
        public const string CreatedOn = "createdon";
        public const string ContentType = "content-type";
    }

    public static class Error
    {
        /// <summary>
        /// CloudStorageNetworkException.IsTimeoutError compares its message with this text, so a
        /// timeout thrown with any other wording does not count as one.
        /// </summary>
        public const string RequestTimeout = "Request timeout";
    }
}
