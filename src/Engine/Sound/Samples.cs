using System.Runtime.InteropServices;
using NLayer;

namespace Quillfen.Engine;

/// <summary>A whole sound as a device takes it: 16 bits, channels in turn.</summary>
sealed record Samples(byte[] Bytes, int Rate, int Channels)
{
    public float Length => (float)Bytes.Length / sizeof(short) / Channels / Rate;

    /// <summary>All that follows the plain header is sound: who writes into a pipe cannot know the length beforehand, and names a false one.</summary>
    public static Samples FromWave(byte[] data)
    {
        const int headerLength = 44;
        if (data.Length <= headerLength || !data.AsSpan(8).StartsWith("WAVEfmt "u8) || !data.AsSpan(36).StartsWith("data"u8))
            throw new InvalidDataException("It is no plain WAV sound.");
        var (channels, rate, bits) = (BitConverter.ToInt16(data, 22), BitConverter.ToInt32(data, 24), BitConverter.ToInt16(data, 34));
        if (channels is not (1 or 2) || rate <= 0 || bits != 16)
            throw new InvalidDataException("It is no sound of 16 bits in one or two channels.");
        return new(data[headerLength..^((data.Length - headerLength) % (channels * sizeof(short)))], rate, channels);
    }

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
