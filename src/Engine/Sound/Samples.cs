using System.Runtime.InteropServices;
using NLayer;

namespace Quillfen.Engine;

/// <summary>A whole sound as a device takes it: 16 bits, channels in turn.</summary>
sealed record Samples(byte[] Bytes, int Rate, int Channels)
{
    public float Length => (float)Bytes.Length / sizeof(short) / Channels / Rate;

    public static Samples FromMpeg(byte[] data)
    {
        using var file = new MpegFile(new MemoryStream(data));
        var decoded = new float[file.Length / sizeof(float)];
        var count = file.ReadSamples(decoded, 0, decoded.Length);
        var bytes = new byte[count * sizeof(short)];
        var target = MemoryMarshal.Cast<byte, short>(bytes.AsSpan());
        for (var i = 0; i < count; i++)
            target[i] = (short)(Math.Clamp(decoded[i], -1, 1) * short.MaxValue);
        return new(bytes, file.SampleRate, file.Channels);
    }
}
