namespace Quillfen.Tallyvale.Tests;

public sealed class SoundTests
{
    [Fact]
    public void Every_sound_decodes_and_is_as_long_as_its_file_says()
    {
        var sounds = Repository.Files("content", "*.ogg").ToList();

        Assert.True(sounds.Count > 4000);
        Assert.Empty(Repository.Faults(sounds, static file =>
        {
            try
            {
                var (bytes, rate, channels) = VorbisStream.ReadAll(file);
                var length = (float)((double)bytes.Length / sizeof(short) / channels / rate);
                var isWord = file.Contains("speech", StringComparison.Ordinal);
                return OggFile.ReadLength(file) == length && (!isWord || length is > 0.2f and < 4) ? null : $"{length} s decoded";
            }
            catch (Exception e)
            {
                return e.Message;
            }
        }));
    }
}
