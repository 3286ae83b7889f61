/*
 * Speaks a typed number and shows it in two sizes, with a row of digit pictures and the spoken
 * words below. SpokenNumber collects keys each frame and starts Speak, which has the voice build a
 * sentence, lays out its words faintly and darkens each one when the voice reports it. AllDigits
 * redraws itself when the number font changes. The language window shares the same voice and opens
 * from the flag.
 */
using Autofac;
using Quillfen.Tallyvale.Core.UI;
using Quillfen.Tallyvale.Localization;
using Quillfen.Tallyvale.Localization.NbrUtil;
using Quillfen.Tallyvale.Utilities;
using Vexo.NumberSentenceToSpeech;

namespace Quillfen.Tallyvale;

/// <summary>Speaks any number that is typed, in any language, and shows its words as they are said. The flag opens the choice of languages.</summary>
static class SpeechScene
{
    static readonly Colour ink = NumberText.Ink;

    public static SceneDefinition Definition { get; } = GameScenes.WithProfile(new("Speech", static scope =>
    {
        var voice = scope.Resolve<INumberSentenceToSpeechPlayer>();
        // Built before the flag, whose click handler activates it.
        var window = new LanguageWindow(scope.Resolve<AppPrefManager>(), scope.Resolve<TextManager>(), voice).Build();
        TextMesh large = new() { CharacterSize = 2.6f, Colour = ink }, small = new() { CharacterSize = 0.28f, Colour = ink };
        var flag = new Touchable { m_ClickedUp = () => window.Active = true };
        return
        [
            new SceneObject("Main Camera", z: -20) { new Camera { Background = Colour.FromHex("FFF3D4") } },
            new SceneObject("Large", y: 2.9f) { large, new NbrAutoFont() },
            new SceneObject("Small", y: 1.2f) { small, new NbrAutoFont() },
            new SceneObject("Digits", y: -0.2f, scale: 0.42f) { new AllDigits() },
            new SceneObject("Words", y: -2) { new SpokenNumber(voice, large, small) },
            new SceneObject("Text", y: -3.6f) { new TextMesh { CharacterSize = 0.4f, Colour = ink }, new AutoMultiligual { Key = "Gate.Numbers" } },
            new SceneObject("Corner")
            {
                new GUIAnchor { m_ViewportPosition = new(1, 1, 20) },
                new SceneObject("Language", -1.1f, -1) { new Sprite("screens/gate/zone-icon-languages"), new CircleCollider(0.7f), flag },
            },
            window,
        ];
    }));

    /// <summary>The pictures of all ten digits in the colours of their friends.</summary>
    sealed class AllDigits : Component
    {
        /// <summary>
        /// The font for which the pictures were made; null at first, so that the first frame draws
        /// them.
        /// </summary>
        string? shown;

        protected override void OnFrame()
        {
            if (shown == NbrAutoFont.GetFont())
                return;
            shown = NbrAutoFont.GetFont();
            // The old pictures must go first, or each change of font would lay ten more over them.
            Owner.ClearAllChild();
            for (var digit = 0; digit < 10; digit++)
            {
                var colour = NuboMgr.GetNuboColor(digit);
                var picture = NbrTexMgr.CreateSprite(digit, colour.R, colour.G, colour.B, 1);
                // Ten pictures 3.2 apart, centred: digit 0 is at -14.4 and digit 9 at 28.8 - 14.4
                // = 14.4.
                picture.LocalPosition = new(3.2f * digit - 14.4f, 0, 0);
                Owner.Add(picture);
            }
        }
    }

    /// <summary>Takes the keyboard's digits, and speaks the number as soon as it changes.</summary>
    sealed class SpokenNumber(INumberSentenceToSpeechPlayer voice, TextMesh large, TextMesh small) : Component
    {
        /// <summary>
        /// Once the number has this many digits, the next one typed starts a new number: "345678"
        /// and then 9 gives "9", while "12" and then 3 gives "123".
        /// </summary>
        const int MostDigits = 6;

        string number = "345678";
        /// <summary>
        /// The playback to stop when the next number comes. It is -1 until PlayNumberSentence has
        /// returned one.
        /// </summary>
        int sentence = -1;

        protected override void OnStarted() => large.Text = small.Text = number;

        protected override void OnFrame()
        {
            // Takes all digits typed since the last frame and drops every other character,
            // including digits of other scripts.
            var digits = string.Concat(World.Input.TypedText.Where(char.IsAsciiDigit));
            // Backspace clears the whole number and wins over digits of the same frame. Enter
            // changes nothing but speaks the number again; without any of these the frame ends
            // here.
            if (World.Input.WasPressed(Key.Backspace))
                number = "";
            else if (digits.Length > 0)
                number = (number.Length < MostDigits ? number : "") + digits;
            else if (!World.Input.WasPressed(Key.Enter))
                return;
            this.Run(Speak);
        }

        async Task Speak(CancellationToken token)
        {
            // Shown before the wait, so that typing is answered at once even if the sentence takes
            // time.
            large.Text = small.Text = number;
            // An empty number has no sentence: the null stops the voice and clears the words
            // below, and nothing new is played.
            var spoken = number == "" ? null : await voice.CreateSentence([number], Option.WIN).Within(token);
            // Whoever types fast has started another number meanwhile: the later one replaces it.
            voice.AbortSentencePlayback(sentence);
            // Done only after the wait, so the former words stay until the new ones are ready.
            Owner.ClearAllChild();
            if (spoken == null)
                return;

            // Starts each word at 0.3 alpha, which marks it as not yet said.
            var words = spoken.Words.Select(static word => new TextMesh(word.Name) { CharacterSize = 0.4f, Colour = ink.WithAlpha(0.3f) }).ToArray();
            // Words stand 3 apart around the middle: three are at -3, 0 and 3, two at -1.5 and
            // 1.5.
            for (var i = 0; i < words.Length; i++)
                Owner.Add(new SceneObject($"Word{i}", 3 * (i - (words.Length - 1) / 2f)) { words[i] });
            // The voice reports a word by its index, so the array must keep the order of
            // spoken.Words.
            sentence = voice.PlayNumberSentence(spoken, word => words[word].Colour = ink);
        }
    }
}
