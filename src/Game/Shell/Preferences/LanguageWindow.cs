using Quillfen.Tallyvale.Localization.NbrUtil;
using Quillfen.Tallyvale.Sound;
using Quillfen.Tallyvale.Utilities;
using Vexo.NumberSentenceToSpeech;
using static Quillfen.Tallyvale.Localization.TextManager;

namespace Quillfen.Tallyvale.Localization;

/// <summary>The window in which a family chooses its language, the region's variant and how loud the music is.</summary>
public sealed class LanguageWindow(AppPrefManager preferences, TextManager texts, INumberSentenceToSpeechPlayer voice)
{
    const string Pictures = "screens/gate/";
    const int FlagsInRow = 5;

    static readonly Colour ink = Colour.FromHex("6B4150");

    /// <summary>Hidden at first: whoever opens it switches it on.</summary>
    public SceneObject Build()
    {
        var window = new SceneObject("Languages", z: -8, active: false);
        window.Add(new SceneObject("Shade", z: 1) { new Sprite(Pictures + "gate-backdrop"), new BoxCollider(24, 10.6f), new WindowCloser(window) });
        // Full size from the start: the second tap of a double click must not close the window while it grows.
        window.Add(new SceneObject("Board", y: -0.44f, z: 0.5f) { new BoxCollider(12.3f, 8.2f) });
        window.Add(new SceneObject("Panel")
        {
            Idle.PoppingUp(),
            new SceneObject("Window", y: -0.44f, z: 0.5f) { new Sprite(Pictures + "zone-window") },
            new SceneObject("Page", z: 0.4f) { new Sprite(Pictures + "zone-languages") },
            new SceneObject("Close", 5.88f, 3.52f) { new Sprite("ui/ui-close"), new CircleCollider(0.65f), new WindowCloser(window) },
            Enum.GetValues<Language>().SelectMany(Flag),
            new SceneObject("Music", 2.5f, -2.98f, scale: 1.1f)
            {
                new Sprite(Pictures + "zone-music-rail"),
                new SceneObject("Knob", z: -0.1f) { new Sprite(Pictures + "zone-music-knob"), new CircleCollider(0.6f), new BT_MusicOnOff(preferences) },
            },
        });
        return window;
    }

    IEnumerable<SceneObject> Flag(Language language)
    {
        var (row, column) = Math.DivRem((int)language, FlagsInRow);
        var regions = language switch
        {
            Language.French => Regions(("fr-fr", SubLanguage.None, "France"), ("fr-be", SubLanguage.Belgium, "Belgium"), ("fr-ch", SubLanguage.Switzerland, "Switzerland")),
            Language.Norwegian => Regions(("nb-no", SubLanguage.None, "Bokmal"), ("nn-no", SubLanguage.Riksmal, "Riksmal")),
            _ => Friends(1 + (int)language % 3),
        };
        var button = new BT_Language(preferences, texts, voice) { m_Language = language, m_Sprt = new(), m_LngName = new() { CharacterSize = 0.29f, OutlineColour = NumberText.Ink, OutlineWidth = 0.04f }, m_Regions = regions };
        yield return new($"{language}", -4.32f + 2.16f * column, 2.3f - 1.44f * row)
        {
            Button(button, button.m_Sprt, 0.78f),
            new SceneObject("Name", y: -0.68f, z: -0.2f) { button.m_LngName },
        };
        yield return regions;
    }

    SceneObject Regions(params (string Flag, SubLanguage Region, string Name)[] regions) => new("Regions", active: false)
    {
        regions.Select((one, i) => new SceneObject(one.Name, -2.86f + 1.58f * (i - (regions.Length - 1) / 2f), -2.76f)
        {
            Button(new BT_LanguageRegion(preferences, voice) { m_SubLang = one.Region }, new(Pictures + "flag-" + one.Flag), 0.62f),
            new SceneObject("Name", y: -0.73f) { new TextMesh { CharacterSize = 0.27f, Colour = ink }, new AutoMultiligual { Key = $"Region.{one.Name}" } },
        }),
    };

    // They sit where a language without regions leaves room.
    static SceneObject Friends(int first) => new("Friends", active: false)
    {
        new SceneObject("Left", -3.3f, -3.8f, scale: 0.68f) { new Sprite($"nubos/nubo-{first}-happy"), Idle.Swaying(2.9f) },
        new SceneObject("Right", -2.4f, -3.8f, scale: 0.68f) { new Sprite($"nubos/nubo-{first % 3 + 1}"), Idle.Swaying(2.3f) },
    };

    // The button springs to its full size, so its place carries the scale.
    static SceneObject Button(LanguageChoice button, Sprite flag, float scale)
    {
        button.m_Wreath = new("Wreath", z: 0.1f, active: false, scale: 0.95f) { new Sprite(Pictures + "zone-flag-chosen") };
        return new("Place", scale: scale) { new SceneObject("Flag") { flag, button.m_Wreath, new BoxCollider(1.7f, 1.3f), button } };
    }
}
