using Quillfen.Tallyvale.Localization.NbrUtil;
using Quillfen.Tallyvale.Sound;
using Quillfen.Tallyvale.Utilities;
using Vexo.NumberSentenceToSpeech;
using static Quillfen.Tallyvale.Localization.TextManager;

namespace Quillfen.Tallyvale.Localization;

/// <summary>The window in which a family chooses its language, the region's variant and how loud the music is.</summary>
public sealed class LanguageWindow(AppPrefManager preferences, TextManager texts, INumberSentenceToSpeechPlayer voice)
{
    const string Pictures = MenuWindow.Art;
    const int FlagsInRow = 5;

    /// <summary>Three rows fill their field; more of them shrink.</summary>
    static readonly float size = Math.Min(1, 3f / ((Enum.GetValues<Language>().Length + FlagsInRow - 1) / FlagsInRow));

    /// <summary>As a window of its own, which a tap beside it closes.</summary>
    public SceneObject Build()
    {
        var window = MenuWindow.Build("Languages", static window => new WindowCloser(window), Page("Page"));
        window.Child("Shade").Add(new WindowCloser(window));
        return window;
    }

    public SceneObject Page(string name) => new(name)
    {
        new SceneObject("Fields", z: 0.4f) { new Sprite(Pictures + "zone-languages") },
        Enum.GetValues<Language>().SelectMany(Flag),
        Music(new(preferences)),
    };

    static SceneObject Music(BT_MusicOnOff knob) => new("Music", 2.5f, -2.98f, scale: 1.1f)
    {
        new Sprite(Pictures + "zone-music-rail"),
        knob.CreateRail(),
        new BoxCollider(knob.XMax - knob.XMin, 1) { Centre = new((knob.XMin + knob.XMax) / 2, 0, 0) },
        new SceneObject("Knob", z: -0.1f) { new Sprite(Pictures + "zone-music-knob"), new CircleCollider(0.6f), knob },
    };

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
        yield return new($"{language}", -4.32f + 2.16f * column, 2.86f - (0.56f + 1.44f * row) * size, scale: size)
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
            new SceneObject("Name", y: -0.73f) { new TextMesh { CharacterSize = 0.27f, Colour = MenuWindow.Ink }, new AutoMultiligual { Key = $"Region.{one.Name}" } },
        }),
    };

    // They sit where a language without regions leaves room.
    static SceneObject Friends(int first) => new("Friends", active: false)
    {
        new SceneObject("Left", -3.45f, -3.8f, scale: 0.68f) { new Sprite($"nubos/nubo-{first}-happy"), Idle.Swaying(2.9f) },
        new SceneObject("Right", -2.25f, -3.8f, scale: 0.68f) { new Sprite($"nubos/nubo-{first % 3 + 1}"), Idle.Swaying(2.3f) },
    };

    // The button springs to its full size, so its place carries the scale.
    static SceneObject Button(LanguageChoice button, Sprite flag, float scale)
    {
        button.m_Wreath = new("Wreath", z: 0.1f, active: false, scale: 0.95f) { new Sprite(Pictures + "zone-flag-chosen") };
        return new("Place", scale: scale) { new SceneObject("Flag") { flag, button.m_Wreath, new BoxCollider(1.7f, 1.3f), button } };
    }
}
