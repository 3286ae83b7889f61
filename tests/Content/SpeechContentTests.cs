using System.Globalization;
using Newtonsoft.Json;
using Vexo.NumberSentenceToSpeech;

namespace Quillfen.Tallyvale.Tests;

/// <summary>The voice can say all that its lists promise, in every language that the game offers.</summary>
public sealed class SpeechContentTests : IDisposable
{
    readonly HeadlessGame game = new(contentFolder: ContentFolder.Find());

    public void Dispose() => game.Dispose();

    static string Speech => Path.Combine(ContentFolder.Find(), "speech");

    public static TheoryData<string> Languages =>
        [.. JsonConvert.DeserializeObject<NumberSentenceToSpeechConfig>(File.ReadAllText(Path.Combine(ContentFolder.Find(), "tables", "NumberSentenceToSpeechConfig.json")))!
            .supportedLanguages.Select(static language => language.languageCode)];

    [Theory, MemberData(nameof(Languages))]
    public void Every_listed_word_is_recorded_and_every_recording_is_listed(string language)
    {
        foreach (var folder in Directory.EnumerateDirectories(Path.Combine(Speech, language)))
        {
            var listed = File.ReadAllLines(Path.Combine(folder, "List.txt"));
            Assert.Equal(Directory.EnumerateFiles(folder, "*.ogg").Select(Path.GetFileNameWithoutExtension).Order(StringComparer.Ordinal), listed.Order(StringComparer.Ordinal));
        }
    }

    [Theory, MemberData(nameof(Languages))]
    public async Task Every_number_up_to_a_million_can_be_said(string language)
    {
        var player = new NumberSentenceToSpeechPlayer(new StubAudioPlayerBridge(), game.World.Resources);
        await player.InitializeLanguage(new(language));

        for (var number = 0; number < 1_000_000; number += number < 2000 ? 1 : 1237)
        {
            var words = player.Decomposer.DecomposeSentenceIntoNumberInfos([number.ToString(CultureInfo.InvariantCulture)], Option.BASE);
            Assert.Equal(number, Value(words));
        }
    }

    /// <summary>What a listener understands: a multiplier multiplies all that came before it.</summary>
    static int Value(List<NumberInfo> words)
    {
        var value = 0;
        for (var i = 0; i < words.Count; i++)
            value = words[i].Name.Split(' ') switch
            {
                ["1000", "MILLIER"] => value * 1000,
                ["10000", "MILLIER"] => value * 10000,
                [var thousands, "MILLIER"] => (value + Number(thousands)) * 1000,
                ["AND"] => value,
                ["1"] when i < words.Count - 1 && words[i + 1].Name is ['1', _] => value, // "one ten"
                [var plain, ..] => value + Number(plain),
                [] => value,
            };
        return value;
    }

    static int Number(string text) => int.Parse(text, CultureInfo.InvariantCulture);
}
