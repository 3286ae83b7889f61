/*
 * Turns text into UTF-8 bytes and back; malformed input becomes replacement characters, not an
 * exception.
 */
using System.Text;

namespace Zumlo.CloudStorage.Utilities;

/// <summary>Texts travel as UTF-8.</summary>
public static class EncodingUtility
{
    public static byte[] GetBytes(string text) => Encoding.UTF8.GetBytes(text);
    public static string GetString(byte[] bytes) => Encoding.UTF8.GetString(bytes);
}
