using System.Runtime.InteropServices;
using NVorbis;

namespace Quillfen.Engine;

/// <summary>Decodes a sound piece by piece.</summary>
sealed class VorbisStream : IDisposable
{
    readonly string file;
    readonly bool loop;
    readonly float[] samples = new float[4096];
    VorbisReader reader;

    public VorbisStream(string file, float position = 0, bool loop = false)
    {
        this.file = file;
        this.loop = loop;
        reader = new(file);
        // The decoder's own seeking hangs on some of our files, so what lies before is decoded and dropped.
        for (var skip = (long)(position * Rate) * Channels; skip > 0;)
        {
            var count = reader.ReadSamples(samples, 0, (int)Math.Min(skip, samples.Length));
            if (count == 0)
                break;
            skip -= count;
        }
    }

    public int Rate => reader.SampleRate;
    public int Channels => reader.Channels;

    /// <summary>The whole sound at once.</summary>
    public static Samples ReadAll(string file)
    {
        using var stream = new VorbisStream(file);
        var bytes = new byte[stream.reader.TotalSamples * stream.Channels * sizeof(short)];
        return stream.Read(bytes) == bytes.Length
            ? new(bytes, stream.Rate, stream.Channels)
            : throw new InvalidDataException("A part of this sound is missing.");
    }

    /// <summary>Fills the buffer and tells how much of it; less than all only at the end. A loop has no end and no seam.</summary>
    public int Read(byte[] buffer)
    {
        var target = MemoryMarshal.Cast<byte, short>(buffer.AsSpan());
        var filled = 0;
        while (filled < target.Length)
        {
            var count = reader.ReadSamples(samples, 0, Math.Min(samples.Length, target.Length - filled));
            for (var i = 0; i < count; i++)
                target[filled++] = (short)(samples[i] * short.MaxValue);
            if (count > 0)
                continue;
            if (!loop)
                break;
            reader.Dispose();
            reader = new(file);
        }
        return filled * sizeof(short);
    }

    public void Dispose() => reader.Dispose();
}
