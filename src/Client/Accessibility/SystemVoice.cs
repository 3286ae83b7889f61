/*
 * Turns text into a wave clip by running a speech program once per call: the text goes in through
 * standard input and the sound comes back through standard output. Speak starts the process
 * through Start, with a voice name from VoiceOf, and gives null when the program is missing, fails
 * or runs out of time. The only state kept between calls is isMissing, so after one failed start
 * no other is tried.
 */
using System.ComponentModel;
using System.Diagnostics;
using System.Globalization;
using System.Text;

namespace Quillfen.Accessibility;

/// <summary>Makes a text into sound.</summary>
public interface IVoice
{
    /// <summary>Null when it cannot speak.</summary>
    Task<AudioClip?> Speak(string text, string cultureName, int wordsPerMinute, CancellationToken token);
}

/// <summary>Speaks through the program espeak-ng, where that is installed.</summary>
public sealed class SystemVoice(string program = "espeak-ng") : IVoice
{
    static readonly TimeSpan patience = TimeSpan.FromSeconds(20);

    bool isMissing;

    public async Task<AudioClip?> Speak(string text, string cultureName, int wordsPerMinute, CancellationToken token)
    {
        using var process = isMissing ? null : Start(VoiceOf(cultureName), wordsPerMinute);
        if (process == null)
            return null;
        using var limit = TimeLimit.OnWallClock(patience, token);
        using var wave = new MemoryStream();
        try
        {
            // Reading begins before the text is written. If nobody emptied the output pipe while
            // the program filled it, the program could stop taking input and both sides would
            // wait.
            var reading = process.StandardOutput.BaseStream.CopyToAsync(wave, limit.Token);
            // Never as an argument: a child's name may begin with a dash.
            await process.StandardInput.WriteAsync(text.AsMemory(), limit.Token);
            // The end of the input tells the program that the text is complete; until then it
            // would wait for more and the reading would not finish.
            process.StandardInput.Close();
            await reading;
            return AudioClip.FromWave("Screen reader", wave.ToArray());
        }
        catch (Exception e) when (e is IOException or InvalidDataException || limit.HasExpired)
        {
            Log.Warning($"{program} could not speak {cultureName}: {e.Message}");
            return null;
        }
        finally
        {
            process.Kill();
        }
    }

    Process? Start(string voice, int wordsPerMinute)
    {
        try
        {
            return Process.Start(new ProcessStartInfo(program, ["-v", voice, "-s", wordsPerMinute.ToString(CultureInfo.InvariantCulture), "--stdin", "--stdout"])
            {
                RedirectStandardInput = true,
                RedirectStandardOutput = true,
                StandardInputEncoding = new UTF8Encoding(encoderShouldEmitUTF8Identifier: false),
                CreateNoWindow = true,
            });
        }
        catch (Win32Exception)
        {
            isMissing = true;
            Log.Warning($"The screen reader stays silent: {program} is not installed.");
            return null;
        }
    }

    /// <summary>
    /// "en-US" becomes "en-us", while a culture not listed keeps only its language, so "de-DE"
    /// becomes "de".
    /// </summary>
    static string VoiceOf(string cultureName) => cultureName switch
    {
        "zh-CN" => "cmn",
        "en-US" or "pt-BR" => cultureName.ToLowerInvariant(),
        _ => cultureName.Split('-')[0],
    };
}
