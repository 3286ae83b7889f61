/*
 * Hashes a whole byte array with MD5 and writes the 16 bytes as text in two forms that are not
 * interchangeable.
 */
using System.Diagnostics.CodeAnalysis;
using System.Security.Cryptography;

namespace Zumlo.CloudStorage.Utilities;

/// <summary>The sum by which the storage knows a file's content.</summary>
[SuppressMessage("Security", "CA5351", Justification = "The servers ask for it, and it guards against damage only.")]
public static class MD5Utility
{
    /// <summary>
    /// Two digits a byte make 32 characters.
    /// </summary>
    public static string CalculateHexEncodedMD5Hash(byte[] bytes) => Convert.ToHexStringLower(MD5.HashData(bytes));
    /// <summary>
    /// 16 bytes make 24 characters, ending in "==".
    /// </summary>
    public static string CalculateBase64EncodedMD5(byte[] bytes) => Convert.ToBase64String(MD5.HashData(bytes));
}
