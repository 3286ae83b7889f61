using System.Buffers.Binary;

namespace Quillfen.Engine;

/// <summary>
/// Reads how long an Ogg Vorbis file is without decoding it.
/// PERF: opening a decoder takes several milliseconds, too much for every word of a sentence.
/// </summary>
static class OggFile
{
    const int RateOffset = 40, LargestPage = 65307;

    /// <summary>In seconds: the sample position at the end of the last page, by the rate in the first one.</summary>
    public static float ReadLength(string file)
    {
        using var stream = File.OpenRead(file);
        Span<byte> head = stackalloc byte[RateOffset + 4];
        if (stream.ReadAtLeast(head, head.Length, throwOnEndOfStream: false) < head.Length || !head.StartsWith("OggS"u8) || !head[29..].StartsWith("vorbis"u8))
            throw new InvalidDataException("This is no Ogg Vorbis file.");
        var rate = BinaryPrimitives.ReadInt32LittleEndian(head[RateOffset..]);

        stream.Seek(-Math.Min(stream.Length, LargestPage), SeekOrigin.End);
        var tail = new byte[Math.Min(stream.Length, LargestPage)];
        stream.ReadExactly(tail);
        var page = tail.AsSpan().LastIndexOf("OggS"u8);
        var samples = page < 0 || page + 14 > tail.Length ? 0 : BinaryPrimitives.ReadInt64LittleEndian(tail.AsSpan(page + 6));
        if (rate <= 0 || samples <= 0)
            throw new InvalidDataException("The end of this sound is missing.");
        return (float)((double)samples / rate);
    }
}
