namespace Vexo.Backend.OAuth;

/// <summary>Base64 as it can stand in an address.</summary>
public static class Base64Url
{
    public static string Encode(byte[] arg)
    {
        ArgumentNullException.ThrowIfNull(arg);
        return System.Buffers.Text.Base64Url.EncodeToString(arg);
    }

    public static string ToBase64(string arg)
    {
        ArgumentNullException.ThrowIfNull(arg);
        return arg.PadRight((arg.Length + 3) / 4 * 4, '=').Replace('_', '/').Replace('-', '+');
    }

    public static byte[] Decode(string arg) => Convert.FromBase64String(ToBase64(arg));
}
