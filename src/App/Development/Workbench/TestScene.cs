using System.Globalization;
using Autofac;
using Quillfen.Tallyvale;
using Quillfen.Tallyvale.Sound;
using static Quillfen.Engine.Layouts;
using static Quillfen.Tallyvale.Localization.TextManager;
using static Quillfen.Tallyvale.Widgets;

namespace Vexo.NumberSentenceToSpeech.Test;

/// <summary>Speaks typed numbers and small sums in any language, with a player of its own.</summary>
public sealed class TestScene(Resources resources) : Component
{
    public enum Operation { PLUS, MINUS, MULTIPLIED, DIVIDED }

    const string FirstLanguage = "fr-BE";

    public Option option = Option.WIN;
    public int number1 = 123, number2 = 123;
    public bool cycleThroughAllOperations;
    public Operation operation;

    readonly NumberSentenceToSpeechPlayer numberSentenceToSpeechPlayer = new(new TestSceneAudioPlayerBridge(), resources);
    readonly TextField first = new(), second = new();
    readonly Dropdown languages = new();
    readonly Toggle wins = new() { IsOn = true };
    readonly Label said = new();
    int lastSequenceId = -1;

    public static SceneDefinition Definition { get; } = new("Speech", static scope =>
    {
        var scene = new TestScene(scope.Resolve<Resources>()) { cycleThroughAllOperations = true };
        return Workbench.Screen("Enter in the first field speaks that number; in the second, or Again, a sum of both, each time with the next sign.",
            Dialog("Speech", 9,
                Labelled("Language", Dropdown(scene.languages)),
                Labelled("Number", Field(scene.first, "123")),
                Labelled("Second number", Field(scene.second, "123")),
                Labelled("Ends as a win", Switch(scene.wins)),
                Paragraph(scene.said).High(0.6f),
                Button("Again", scene.OnButtonAgain, ButtonColour.Green)).Gap(0.08f).With(scene));
    });

    protected override void OnStarted()
    {
        string[] cultures = [.. Enum.GetValues<Language>().Select(GetExtension).Append(FirstLanguage).Append("nn-NO").Order()];
        (languages.Options, languages.Value) = (cultures, Array.IndexOf(cultures, FirstLanguage));
        languages.Changed.Subscribe(this, chosen => OnToggle(cultures[chosen]));
        wins.Changed.Subscribe(this, _ => OnToggleOption());
        first.OnNumber(this, OnSetNumber);
        second.OnNumber(this, OnSetNumber2);
        this.Run(async token =>
        {
            await new NumberSenteceToSpeechCatalogLoader(resources).LoadNumberSentenceToSpeechCatalog().Within(token);
            OnToggle(FirstLanguage);
        });
    }

    public void OnSetNumber(int number)
    {
        number1 = number;
        said.Text = Written(number);
        numberSentenceToSpeechPlayer.PlayNumber(number, option);
    }

    public void OnSetNumber2(int number)
    {
        number2 = number;
        OnButtonAgain();
    }

    public void OnButtonAgain()
    {
        Log.Info($"Num1= {number1}   Num2= {number2}");
        var result = (cycleThroughAllOperations ? operation : Operation.PLUS) switch
        {
            Operation.PLUS => (long)number1 + number2,
            Operation.MINUS => (long)number1 - number2,
            Operation.MULTIPLIED => (long)number1 * number2,
            _ => number2 == 0 ? 0 : (long)number1 / number2,
        };
        List<string> words = [Written(number1), operation.ToString(), Written(number2), Written(result)];
        if (cycleThroughAllOperations)
            operation = operation == Operation.DIVIDED ? Operation.PLUS : operation + 1;
        said.Text = string.Join(' ', words);
        numberSentenceToSpeechPlayer.AbortSentencePlayback(lastSequenceId);
        lastSequenceId = numberSentenceToSpeechPlayer.PlayNumberSentence(words, option);
    }

    public void OnToggle(string language) => this.Run(token => numberSentenceToSpeechPlayer.InitializeLanguage(new(language)).Within(token));

    public void OnToggleOption() => option = option == Option.WIN ? Option.BASE : Option.WIN;

    static string Written(long number) => number.ToString(CultureInfo.InvariantCulture);
}

public sealed class TestSceneAudioPlayerBridge : INumberSentenceToSpeechAudioPlayerBridge
{
    public AudioSource PlaySound(AudioClip clip) => SoundMgr.PlaySoundOnCam(clip);
}
