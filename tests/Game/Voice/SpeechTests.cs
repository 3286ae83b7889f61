using Vexo.NumberSentenceToSpeech;

namespace Quillfen.Tallyvale.Tests;

/// <summary>What the voice says, word for word, with the clips that the game ships.</summary>
public sealed class SpeechTests : IDisposable
{
    /// <summary>Notes what is played, and when.</summary>
    sealed class Ear : INumberSentenceToSpeechAudioPlayerBridge
    {
        readonly StubAudioPlayerBridge mouth = new();
        public readonly List<(string Clip, double Time, AudioSource Source)> Heard = [];
        public string? Deaf;

        public AudioSource? PlaySound(AudioClip clip)
        {
            if (clip.Name == Deaf)
                return null;
            var source = mouth.PlaySound(clip);
            Heard.Add((clip.Name, Clock.RealTime, source));
            return source;
        }
    }

    readonly HeadlessGame game = new(contentFolder: ContentFolder.Find());
    readonly Ear ear = new();
    readonly NumberSentenceToSpeechPlayer player;

    public SpeechTests()
    {
        var host = new NumberSentenceToSpeechMono();
        game.Add(new("Main Camera") { new Camera(), host });
        host.Initialize(ear);
        player = host.Player!;
    }

    public void Dispose()
    {
        game.Dispose();
    }

    void Speak(string culture) => player.InitializeLanguage(new(culture)).GetAwaiter().GetResult();

    NumberSentencePlaybackData Create(params string[] words)
    {
        var sentence = player.CreateSentence([.. words], Option.WIN);
        game.RunUntil(() => sentence.IsCompleted);
        return sentence.Result!;
    }

    string Words(string number) => string.Join(", ", Create(number).Words.Select(static word => $"{word.Name} {word.Option}"));

    [Theory]
    [InlineData("en-US", 345678, "300 LIAISON, 45 LIAISON, 1000 MILLIER LIAISON, 600 LIAISON, 78 WIN")]
    [InlineData("en-US", 45000, "45 BASE, 1000 MILLIER BASE")]
    [InlineData("en-US", 1300, "1000 LIAISON, 300 BASE")]
    [InlineData("pt-BR", 12300, "12 LIAISON, 1000 MILLIER LIAISON, AND MATH, 300 BASE")]
    [InlineData("pt-BR", 45005, "45 LIAISON, 1000 MILLIER LIAISON, AND MATH, 5 WIN")]
    [InlineData("pt-BR", 1300, "1000 LIAISON, 300 BASE")]
    [InlineData("pt-BR", 1305, "1000 BASE, 300 LIAISON, 5 WIN")]
    [InlineData("sv-SE", 1150, "1000 LIAISON, 100 LIAISON, 50 WIN")]
    [InlineData("sv-SE", 150, "100 CENTAINE LIAISON, 50 WIN")]
    [InlineData("nb-NO", 20005, "20 LIAISON, 1000 MILLIER LIAISON, AND MATH, 5 WIN")]
    [InlineData("es-ES", 121000, "100 LIAISON, 21 MILLIER BASE")]
    [InlineData("pl-PL", 22500, "22 MILLIER LIAISON, 500 BASE")]
    [InlineData("pl-PL", 25500, "25 LIAISON, 1000 MILLIER LIAISON, 500 BASE")]
    [InlineData("zh-CN", 345678, "34 LIAISON, 10000 MILLIER LIAISON, 5000 LIAISON, 600 LIAISON, 78 WIN")]
    [InlineData("zh-CN", 105000, "10 LIAISON, 10000 MILLIER LIAISON, 5000 BASE")]
    [InlineData("zh-CN", 10050, "10000 LIAISON, 0 LIAISON, 50 WIN")]
    [InlineData("zh-CN", 105, "100 LIAISON, 0 LIAISON, 5 WIN")]
    [InlineData("zh-CN", 3115, "3000 LIAISON, 100 LIAISON, 1 LIAISON, 15 WIN")]
    [InlineData("ja-JP", 45000, "40000 LIAISON, 5000 BASE")]
    [InlineData("ja-JP", 10050, "10000 LIAISON, 50 WIN")]
    public void A_number_is_split_as_its_language_does_it(string culture, int number, string words)
    {
        Speak(culture);

        Assert.Equal(words, Words($"{number}"));
    }

    [Theory]
    [InlineData("nb-NO", "100", Option.BASE)]
    [InlineData("nb-NO", "1000", Option.LIAISON)]
    [InlineData("pt-BR", "100", Option.BASE)]
    [InlineData("pt-BR", "1000", Option.BASE)]
    [InlineData("es-ES", "100", Option.BASE)]
    [InlineData("en-US", "100", Option.LIAISON)]
    public void Before_a_sign_the_voice_stays_up_unless_it_would_say_an_and(string culture, string number, Option form)
    {
        Speak(culture);

        Assert.Equal(form, Create(number, "MINUS", "4").Words[0].Option);
    }

    [Fact]
    public void A_sentence_can_be_written_down()
    {
        Speak("en-US");
        List<string> sentence = ["5", "PLUS"];
        var words = Create([.. sentence]).Words;

        Assert.Equal("""{"5","PLUS"}""", NumberSentenceDecomposer.DumpOperation(sentence));
        Assert.Equal("""{"Sound/Numbers/en/LIAISON/5 LIAISON","Sound/Numbers/en/MATH/PLUS"}""", NumberSentenceDecomposer.DumpNumberInfoListAsPaths(words));
        Assert.Equal("5(LIAISON) | PLUS(WIN) | ", NumberSentenceDecomposer.DumpNumberInfoListAsNameAndOption(words));
        Assert.Equal("""new List<NumberInfo> { new("5", Option.LIAISON), new("PLUS", Option.WIN) }""", NumberSentenceDecomposer.DumpNumberInfoListAsCode(words));
    }

    [Theory]
    [InlineData("fr-FR", "70")]
    [InlineData("fr-BE", "70 B")]
    public void A_region_has_words_of_its_own(string culture, string clip)
    {
        Speak(culture);

        player.PlayNumber(70, Option.BASE);
        game.Step();

        Assert.Equal(clip, ear.Heard.Single().Clip);
    }

    [Fact]
    public void Each_word_starts_just_before_the_last_one_ends()
    {
        Speak("en-US");
        var started = new List<int>();

        var id = player.PlayNumberSentence(["5", "WAIT0.25", "PLUS", "7"], Option.BASE, started.Add);
        game.RunUntil(() => player.IsPlayingSentence(id));
        Assert.Equal(3, player.CountRemainingWordsToPlayInSentence(id));
        game.RunUntil(() => !player.IsPlayingSentence(id));

        Assert.Equal([0, 1, 2, 3], started);
        Assert.Equal(["5 LIAISON", "PLUS", "7"], ear.Heard.Select(static one => one.Clip));
        var (five, plus, seven) = (ear.Heard[0], ear.Heard[1], ear.Heard[2]);
        Assert.InRange(seven.Time - plus.Time - plus.Source.Clip!.Length, -0.05, -0.03);
        // The pause is a word too: it also starts early, and is followed early.
        Assert.InRange(plus.Time - five.Time - five.Source.Clip!.Length, 0.15, 0.19);
        Assert.Equal(0, player.CountRemainingWordsToPlayInSentence(id));
    }

    [Fact]
    public void A_word_that_cannot_be_heard_is_left_out_and_the_sentence_goes_on()
    {
        Speak("en-US");
        ear.Deaf = "PLUS";

        var id = player.PlayNumberSentence(["5", "PLUS", "7"], Option.BASE);
        game.RunUntil(() => ear.Heard.Count == 2);

        Assert.True(player.IsPlayingSentence(id));
        Assert.Contains(game.Lines, static line => line.Text == "PlayNextWord : Can't play sound => Sound/Numbers/en/MATH/PLUS");
    }

    [Fact]
    public void An_aborted_sentence_is_silent_at_once()
    {
        Speak("en-US");
        var spoken = player.PlayNumber(345678, Option.BASE);
        game.RunUntil(() => player.IsPlayingSentence(spoken));

        player.AbortSentencePlayback(spoken);
        Assert.False(ear.Heard.Single().Source.IsPlaying);
        game.Run(3);

        Assert.Single(ear.Heard);
    }

    [Fact]
    public void A_sentence_keeps_its_clips_no_longer_than_it_is_spoken()
    {
        Speak("en-US");
        var whole = Create("5", "PLUS", "7");
        Assert.Equal(3, whole.LoadedCatalogAudio.Count);
        player.PlayNumberSentence(whole);
        game.Run(5);
        Assert.Empty(whole.LoadedCatalogAudio);

        // The second clip is missing: nothing is spoken, and the first one is given back.
        ear.Heard.Clear();
        game.ExpectFault("no resource with that name:Sound/missing");
        var broken = new NumberSentencePlaybackData([new("5", Option.BASE) { Path = "Sound/Numbers/en/BASE/5" }, new("6", Option.BASE) { Path = "Sound/missing" }]);
        var id = player.PlayNumberSentence(broken);
        game.Run(1);

        Assert.Empty(ear.Heard);
        Assert.Empty(broken.LoadedCatalogAudio);
        Assert.Equal(0, player.CountRemainingWordsToPlayInSentence(id));
    }

    [Fact]
    public void A_new_end_is_spoken_in_place_of_the_old_one()
    {
        Speak("en-US");

        var id = player.PlayNumberSentence(["5", "PLUS", "7"], Option.BASE);
        game.RunUntil(() => player.IsPlayingSentence(id));
        player.ReplaceEndWithNewSequence(id, 2, ["MINUS", "2"]);
        game.RunUntil(() => !player.IsPlayingSentence(id));

        Assert.Equal(["5 LIAISON", "MINUS", "2 LIAISON"], ear.Heard.Select(static one => one.Clip));
    }

    [Fact]
    public void Nothing_is_spoken_without_a_language_or_without_words()
    {
        Assert.Equal(-1, player.PlayNumber(5, Option.BASE));

        Speak("en-US");

        Assert.Equal(-1, player.PlayNumberSentence([], Option.BASE));
        Assert.Equal(player.PlayNumber(5, Option.BASE) + 1, player.PlayNumber(6, Option.BASE));
    }

    [Fact]
    public async Task A_language_that_the_game_lacks_leaves_the_voice_as_it_was()
    {
        Speak("zh-CN");

        await Assert.ThrowsAsync<LanguageSupportException>(() => player.InitializeLanguage(new("ko-KR")));

        Assert.Equal("40000 LIAISON, 5000 BASE", Words("45000"));
    }
}
