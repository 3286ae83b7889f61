/*
 * Operates the language window with taps and drags on a game without a display, and follows a
 * choice to where it takes effect: the preferences, the stored text, the voice and the running
 * music. The window, the voice and the preferences share the same objects, so a tap on a flag has
 * to reach them without further calls from the test. Storage is kept in memory, which lets the
 * tests read the exact strings that would be kept.
 */
using Autofac;
using Quillfen.Tallyvale.Localization;
using Quillfen.Tallyvale.Sound;
using Quillfen.Tallyvale.Utilities;
using Vexo.NumberSentenceToSpeech;
using Vexo.Persistence;
using static Quillfen.Tallyvale.Localization.TextManager;

namespace Quillfen.Tallyvale.Tests;

/// <summary>A family chooses its language and the volume of the music with its finger.</summary>
public sealed class LanguageWindowTests : IDisposable
{
    /// <summary>
    /// The touch manager is one single instance under its own type and its interfaces, so whoever
    /// asks for it by either gets the same one.
    /// </summary>
    readonly HeadlessGame game = new(static builder => builder.RegisterType<TouchableManager>().AsSelf().AsImplementedInterfaces().SingleInstance(), ContentFolder.Find());
    readonly MemoryDataStorage storage = new();
    readonly AppPrefManager preferences;
    readonly NumberSentenceToSpeechPlayer voice;
    readonly SceneObject window;

    public LanguageWindowTests()
    {
        SoundTemplates.Define(game.World.Resources);
        var texts = new TextManager(game.World.Resources);
        preferences = new(storage, texts);
        preferences.Initialize();
        // A fixed language gives the tests the same start on any machine, and English is one that
        // offers no regions.
        preferences.SetCurrentLanguage(Language.English, SubLanguage.None);
        voice = new(new NumberSenteceToSpeechSoundMgrBridge(), game.World.Resources);
        game.Add(new("Main Camera", z: -20) { new Camera() });
        window = game.Add(new LanguageWindow(preferences, texts, voice).Build());
        window.Active = true;
        game.Run(1);
    }

    public void Dispose()
    {
        // The game goes first, because its objects still hold the preferences.
        game.Dispose();
        preferences.Dispose();
    }

    SceneObject Find(string path) => window.Find($"Panel/Page/{path}")!;

    [Fact]
    public void A_tap_on_a_flag_changes_texts_and_voice_and_offers_its_regions()
    {
        Assert.False(Find("Regions").IsActiveInScene);

        game.Tap(Find("French/Place/Flag"));
        game.Run(0.5);
        Assert.Equal(Language.French, preferences.CurrentLanguage);
        Assert.True(Find("Regions").IsActiveInScene);

        game.Tap(Find("Regions/Belgium/Place/Flag"));
        game.Run(0.5);
        Assert.Equal(SubLanguage.Belgium, preferences.CurrentSubLanguage);
        Assert.Equal("Belgium", storage.GetString("CurrentSubLanguage", null));
        // Belgium has its own word for 70, so the voice must pick the recording with the B and not
        // the common French one.
        Assert.Equal("Sound/Numbers/fr/BASE/70 B", voice.Decomposer.DecomposeWord(new("70", Option.BASE)).Single().Path);
    }

    [Fact]
    public void The_knob_silences_all_music()
    {
        // The ambience takes its volume from the preferences it is given, while the music is
        // started through the static SoundMgr. The knob must reach both.
        var ambience = game.Add(new("Forest") { new SoundAmbiance(preferences) { m_Sound = new("birds", 10) } });
        var music = SoundMgr.PlayMusic("Musique/Mirth - POMME 13", 1)!;
        game.Run(3);
        var birds = ambience.GetAllBelow<AudioSource>().Single();
        Assert.Equal((0.4f, 0.4f), (music.Volume, birds.Volume));

        var knob = Find("Music/Knob");
        // Six units to the left bring the knob to its lower end, where the volume is exactly 0.
        game.Drag(knob.Position, knob.Position - new Vector3(6, 0, 0));
        game.Step();

        Assert.Equal((0, 0), (music.Volume, birds.Volume));
        Assert.Equal("0", storage.GetString("MusicVolume", null));
    }

    [Fact]
    public void A_tap_on_the_rail_brings_the_knob_there()
    {
        // The point is given in the rail's own space and turned into a world position for the
        // finger. No step follows, so the tap itself must set the volume.
        game.Tap(Find("Music").ToWorld(new(0.65f, 0, 0)));

        Assert.Equal(0.2f, preferences.musicVolume, 0.001f);
    }
}
