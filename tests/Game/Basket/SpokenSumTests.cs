using Newtonsoft.Json;
using Vexo.NumberSentenceToSpeech;
using static Quillfen.Tallyvale.BkBasket;
using static Quillfen.Tallyvale.Tests.Pupil;

namespace Quillfen.Tallyvale.Tests;

/// <summary>Sums with the game's own voice, in the length of its clips.</summary>
public sealed class SpokenSumTests : BasketGame
{
    readonly Listener listener = new();
    readonly NumberSentenceToSpeechPlayer voice;

    public SpokenSumTests()
    {
        Game.Add(new("Listener") { listener });
        voice = new(listener, Game.World.Resources);
        ProfileContextManager.Instance = new(null!, null!, null!, new(null!, null!), null!, voice);
    }

    public static TheoryData<string> Languages =>
        [.. JsonConvert.DeserializeObject<NumberSentenceToSpeechConfig>(File.ReadAllText(Path.Combine(ContentFolder.Find(), "tables", "NumberSentenceToSpeechConfig.json")))!
            .supportedLanguages.Select(static language => language.languageCode)];

    [Theory, MemberData(nameof(Languages))]
    public async Task The_last_digit_is_said_to_its_end_and_a_moment_later_the_result(string language)
    {
        await voice.InitializeLanguage(new(language));
        Open(7, 68);

        Child.Solve();
        Game.Run(2);

        Assert.Empty(listener.BrokenOff);
        var digit = listener.Heard.FindLastIndex(static word => word.Clip.Name == "70");
        Assert.InRange(listener.Heard[digit + 1].Start - listener.Heard[digit].End, 0.12, 0.25);
        Assert.StartsWith("75", listener.Heard[^1].Clip.Name, StringComparison.Ordinal);
    }

    [Fact]
    public async Task However_quickly_a_child_traces_and_taps_no_number_is_spoken_over_another()
    {
        await voice.InitializeLanguage(new("pl"));
        Basket.m_CounterMgr.SetCounterVisible(Model.Apple, true);
        Open(9990, 11);

        Child.Solve();
        Game.Tap(Apples.Owner);
        Game.Run(5);

        Assert.Equal(listener.Heard[^6..^3].Select(static word => word.Clip), listener.Heard[^3..].Select(static word => word.Clip)); // the result, and once more for the tap
        listener.AssertOneAfterAnother();
    }

    [Fact]
    public async Task However_quickly_a_child_fills_a_machine_no_count_is_spoken_over_another_and_the_last_is_said()
    {
        await voice.InitializeLanguage(new("pl"));
        Open(7000, 6000);

        for (var drops = 0; drops < 3; drops++)
        {
            Child.Gather(3, 1);
            Child.Move(Machine(3).GetPos());
            Game.Release();
        }
        var dropped = Clock.RealTime;
        Game.Run(5);

        Assert.Equal($"{Machine(3).m_LItem.Count}000", listener.Heard[^1].Clip.Name);
        Assert.InRange(listener.Heard[^1].Start - dropped, 0, 1.5);
        listener.AssertOneAfterAnother();
    }

    [Fact]
    public async Task An_answer_ends_the_help_with_its_present_word()
    {
        await voice.InitializeLanguage(new("en"));
        Open(27, 31, VisuMode.ShowCard);
        Child.Answer(Trays.GetChest(0), 8);
        Basket.AddFalseAnswer();
        Game.RunUntil(() => listener.Heard[^1].Clip.Name.StartsWith("PLUS", StringComparison.Ordinal));

        Basket.HasFoundLetterInChest(Trays.GetChest(1), 5);
        Game.Run(4);

        Assert.Empty(listener.BrokenOff);
        Assert.Equal(["8", "2 LIAISON", "PLUS", "58"], listener.Heard.Select(static word => word.Clip.Name));
        Assert.True(listener.Heard[3].Start > listener.Heard[2].End);
    }

    [Fact]
    public async Task Who_writes_all_digits_at_one_go_hears_the_result_while_its_cards_gather()
    {
        await BeginToSayTen();

        foreach (var slot in Basket.m_LTrayOrderForWriting[1..])
            Basket.HasFoundLetter(new((slot as BkTrayChest)?.m_GoalValue ?? 1, "", slot));
        Game.Run(1.5);

        Assert.Empty(listener.BrokenOff);
        Assert.Equal(["10", "100 LIAISON", "25"], listener.Heard.Select(static word => word.Clip.Name));
    }

    [Fact]
    public async Task The_help_lets_the_answer_before_it_end()
    {
        await BeginToSayTen();

        Basket.AddFalseAnswer();
        Game.Run(1);

        Assert.Equal(["10", "7 LIAISON"], listener.Heard.Select(static word => word.Clip.Name));
        Assert.True(listener.Heard[1].Start > listener.Heard[0].End);
    }

    /// <summary>The first machine has its answer, and the voice has not ended it yet.</summary>
    async Task BeginToSayTen()
    {
        await voice.InitializeLanguage(new("en"));
        Open(57, 68, VisuMode.ShowCard);
        Basket.HasFoundLetterInTransfo(Machine(0), 1);
        Game.Run(0.2);
    }

    /// <summary>Notes every word, and which of them were stopped before their end.</summary>
    sealed class Listener : Component, INumberSentenceToSpeechAudioPlayerBridge
    {
        readonly NumberSenteceToSpeechSoundMgrBridge mouth = new();
        public readonly List<(AudioClip Clip, double Start, double End, AudioSource Source)> Heard = [];
        public readonly HashSet<string> BrokenOff = [];

        public AudioSource? PlaySound(AudioClip clip)
        {
            var source = mouth.PlaySound(clip)!;
            Heard.Add((clip, Clock.RealTime, Clock.RealTime + clip.Length, source));
            return source;
        }

        public void AssertOneAfterAnother() =>
            Assert.All(Heard.Zip(Heard[1..]), static pair => Assert.True(pair.Second.Start > pair.First.End - 0.06, pair.First.Clip.Name));

        protected override void OnLateFrame()
        {
            foreach (var (clip, _, end, source) in Heard)
                if (Clock.RealTime < end - 0.001 && !source.IsPlaying)
                    BrokenOff.Add(clip.Name);
        }
    }
}
