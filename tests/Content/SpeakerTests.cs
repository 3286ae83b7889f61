using System.Diagnostics;
using System.Net;
using System.Net.Sockets;
using System.Runtime.InteropServices;
using Microsoft.Xna.Framework;
using Vexo.NumberSentenceToSpeech;

namespace Quillfen.Tallyvale.Tests;

/// <summary>The game's own sounds through the real mixer, which plays them to nobody, but in time.</summary>
public sealed partial class SpeakerTests : IDisposable
{
    /// <summary>Seconds. A busy machine may take long to load a sound, or come late to its end.</summary>
    const double Patience = 60;

    readonly HeadlessGame game;
    readonly SpeakerOutput output;
    readonly Stopwatch sincePlay = new();

    public SpeakerTests()
    {
        Assert.SkipUnless(OperatingSystem.IsLinux(), "Only here can the mixer be told to do without a device.");
        Assert.Equal(0, SetEnvironment("ALSOFT_DRIVERS", "null", 1));
        output = new();
        game = new(contentFolder: Repository.Content, soundOutput: output);
        StepUntil(() => output.HasDevice);
    }

    [Fact]
    public void A_word_starts_at_once_when_it_was_loaded_and_rings_out_when_it_was_given_back()
    {
        var word = game.World.Resources.Clip("Sound/Numbers/en/BASE/45")!;
        Wait(word.Load());

        var voice = Play(word);
        Assert.True(voice.IsSounding);
        word.Unload();
        StepUntil(() => voice.IsOver, atLeast: word.Length);
    }

    [Fact]
    public void Long_sounds_stream_side_by_side_from_any_place()
    {
        var music = game.World.Resources.Clip("Musique/Mirth - POMME 13")!;
        var end = Play(music, music.Length - 1);
        var middle = Play(music, 10);
        var loop = Play(music, music.Length - 0.5f, loop: true);

        StepUntil(() => end.IsOver && middle.IsSounding && loop.IsSounding, atLeast: 0.5);

        middle.Stop();
        Assert.True(middle.IsOver);
    }

    [Fact]
    public void An_unreadable_sound_costs_one_line()
    {
        var broken = new AudioClip("broken", 1, Path.Combine(Repository.Content, "text/index.md"));

        Wait(broken.Load());
        Play(broken);
        game.Step();

        Assert.StartsWith("Error: The sound \"broken\" cannot be played", Assert.Single(game.Lines).ToString(), StringComparison.Ordinal);
    }

    [Fact]
    public async Task A_large_number_can_come_from_the_web_but_only_over_a_closed_connection_and_in_a_sane_size()
    {
        using var service = new VoiceService();

        var sentence = await Load(service.Address);
        Assert.Equal(["/App/family/audios/en/250"], service.Requests);
        Assert.Equal(["Sound/Numbers/en/MATH/PLUS", "Sound/Numbers/en/BASE/99"], sentence.LoadedCatalogAudio.Keys);
        var voice = Play(sentence.GetAudioClipForNumber(sentence.Words[0])!);
        StepUntil(() => voice.IsOver, atLeast: service.Length);

        await Assert.ThrowsAsync<AudioClipLoadException>(() => Load("http://voices.example"));
        Assert.Single(service.Requests);

        service.Frames = 5000;
        await Assert.ThrowsAsync<WebRequestException>(() => Load(service.Address));

        async Task<NumberSentencePlaybackData> Load(string address)
        {
            var provider = new NumberSentenceAudioClipProvider(game.World.Resources, address);
            var decomposer = new NumberSentenceDecomposer(new() { supportedLanguages = [new("en", NumberSentenceToSpeechConfig.LanguageAssetsSource.CatalogPlusWeb)] }, provider);
            await decomposer.InitializeLanguage(new("en"));
            var load = provider.LoadAudioClipsForSentence(new(decomposer.DecomposeSentenceIntoNumberInfos(["250", "PLUS", "250", "99"], Option.BASE)));
            Wait(load);
            return await load;
        }
    }

    /// <summary>Answers everything with silence, half a second of it at first.</summary>
    sealed class VoiceService : IDisposable
    {
        const int FrameSize = 417;

        readonly TcpListener listener = new(IPAddress.Loopback, 0);

        public readonly List<string> Requests = [];
        public int Frames = 20;

        public VoiceService()
        {
            listener.Start();
            _ = Task.Run(Serve);
        }

        public string Address => $"http://{listener.LocalEndpoint}";
        public double Length => Frames * 1152 / 44100.0;

        public void Dispose() => listener.Dispose();

        async Task Serve()
        {
            while (true)
            {
                using var caller = await listener.AcceptTcpClientAsync();
                using var request = new StreamReader(caller.GetStream());
                Requests.Add((await request.ReadLineAsync())!.Split(' ')[1]);
                while (await request.ReadLineAsync() is { Length: > 0 }) { }
                var sound = new byte[Frames * FrameSize];
                for (var frame = 0; frame < Frames; frame++)
                    new byte[] { 0xFF, 0xFB, 0x90, 0xC0 }.CopyTo(sound, frame * FrameSize);
                await caller.GetStream().WriteAsync((byte[])[.. "HTTP/1.1 200 OK\r\nConnection: close\r\n\r\n"u8, .. sound]);
            }
        }
    }

    public void Dispose() => game?.Dispose();

    SpeakerVoice Play(AudioClip clip, float position = 0, bool loop = false)
    {
        sincePlay.Restart();
        return (SpeakerVoice)output.Play(clip, position, volume: 1, loop);
    }

    void Wait(Task task) => StepUntil(() => task.IsCompleted);

    void StepUntil(Func<bool> condition, double atLeast = 0)
    {
        var watch = Stopwatch.StartNew();
        while (!condition())
        {
            Assert.True(watch.Elapsed.TotalSeconds < Patience, $"Not within {Patience} seconds.");
            FrameworkDispatcher.Update();
            game.Step();
            Thread.Sleep(5);
        }
        // The speaker does not wait for a busy machine that comes here late.
        Assert.True(sincePlay.Elapsed.TotalSeconds >= atLeast - 0.05, $"Already after {sincePlay.Elapsed.TotalSeconds} seconds.");
    }

    [LibraryImport("libc", EntryPoint = "setenv", StringMarshalling = StringMarshalling.Utf8)]
    private static partial int SetEnvironment(string name, string value, int overwrite);
}
