/*
 * Compares two ways of keeping sounds: weak references made from paths, and clips fetched while
 * the scene is built and held from then on. Both sets go to one AudioClipMemoryTest, which plays
 * them through one speaker.
 */
using Quillfen.Transitions.NuboWall;
using Vexo;
using Vexo.Core;
using static Quillfen.Engine.Layouts;
using static Quillfen.Tallyvale.Widgets;

namespace Quillfen.Tallyvale;

/// <summary>Plays sounds that are looked up and sounds that are held, for whoever watches the memory meanwhile.</summary>
static class SoundMemoryScene
{
    public static SceneDefinition Definition { get; } = new("SoundMemory", static _ =>
    {
        var (cries, speaker) = (NuboTransitioner.NuboReactionSounds, new AudioSource());
        // Each set comes from a different group of cries, so that the two kinds do not share a
        // list.
        var sounds = new TestAsset([.. cries[1].Select(static path => new AudioClipWeakReference(path))], [.. cries[9].Select(World.Current.Resources.Clip)]);
        var test = new AudioClipMemoryTest(speaker, sounds);
        return Workbench.Screen("Each press plays the next sound of its kind. Clean frees all that is silent.",
            Dialog("Sound memory", 11.8f,
                Row(Button("Looked up", PlayNextWeak), Button("Held", PlayNextStrong), Button("Clean", test.Clean, ButtonColour.Red))
            ).With(speaker, test));

        void PlayNextWeak()
        {
            // Plays first and advances after, so the first press plays the sound at the current
            // index. With three sounds i runs 0, 1, 2, 0; the set must not be empty, as the
            // remainder would then divide by zero.
            test.PlayWeak();
            test.i = (test.i + 1) % sounds.weaks.Length;
        }

        void PlayNextStrong()
        {
            test.PlayStrong();
            test.j = (test.j + 1) % sounds.strongs.Length;
        }
    });
}
