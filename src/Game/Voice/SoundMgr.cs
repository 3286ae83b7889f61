using Quillfen.Tallyvale.Utilities;

namespace Quillfen.Tallyvale.Sound;

/// <summary>Plays the game's sounds, each on an object of its own that goes when the sound is over, and one track of music.</summary>
public static class SoundMgr
{
    static AudioSource? m_MusicAudio;
    static float m_MusicSpecificVolume;

    /// <summary>Tells how loud the family wants the music; the preferences hand themselves over when they are loaded.</summary>
    public static AppPrefManager? appPrefManager;

    /// <summary>Factor of every music.</summary>
    static float m_MusicVolume => appPrefManager?.musicVolume ?? AppPrefManager.MusicDefaultVolume;

    /// <summary>What every sound object is a copy of.</summary>
    public static Template GetSoundBase() => World.Current.Resources.Template("SoundObject")
        ?? throw new InvalidOperationException($"Define the templates of {nameof(SoundTemplates)} before a sound is played.");

    /// <summary>A new object that plays the clip from a time in seconds.</summary>
    public static SceneObject CreateSound(AudioClip clip, float volume, bool loop, float time) => Create(clip, null, volume, loop, time).Owner;

    /// <summary>Plays the sound of a resource path; none when there is no such sound.</summary>
    public static AudioSource? PlaySound(string path, Vector3 position, float volume = 1, bool loop = false, float time = 0) =>
        Load(path) is { } clip ? PlaySound(clip, position, volume, loop, time) : null;

    /// <summary>The sound lives no longer than the object that it is played under.</summary>
    public static AudioSource? PlaySound(string path, SceneObject parent, float volume = 1, bool loop = false, float time = 0) =>
        Load(path) is { } clip ? PlaySound(clip, parent, volume, loop, time) : null;

    public static AudioSource PlaySound(AudioClip clip, Vector3 position, float volume = 1, bool loop = false, float time = 0)
    {
        var source = Create(clip, null, volume, loop, time);
        source.Owner.Position = position;
        return source;
    }

    public static AudioSource PlaySound(AudioClip clip, SceneObject parent, float volume = 1, bool loop = false, float time = 0) =>
        Create(clip, parent, volume, loop, time);

    public static AudioSource PlaySoundOnCam(AudioClip clip, float volume = 1, bool loop = false, float time = 0) =>
        PlaySound(clip, Camera.Main.Owner, volume, loop, time);

    public static AudioSource? PlaySoundOnCam(string path, float volume = 1, bool loop = false, float time = 0) =>
        PlaySound(path, Camera.Main.Owner, volume, loop, time);

    /// <summary>Replaces the music that plays.</summary>
    public static AudioSource? PlayMusic(string path, float volume, bool loop = true, float time = 0)
    {
        StopMusic();
        m_MusicSpecificVolume = volume;
        m_MusicAudio = PlaySoundOnCam(path, m_MusicSpecificVolume * m_MusicVolume, loop, time);
        m_MusicAudio?.Owner.Add(new EndOfMusic());
        return m_MusicAudio;
    }

    sealed class EndOfMusic : Component
    {
        protected override void OnDestroyed()
        {
            if (m_MusicAudio?.Owner == Owner)
                m_MusicAudio = null;
        }
    }

    public static void StopMusic()
    {
        if (m_MusicAudio is { IsAlive: true })
            m_MusicAudio.Owner.DestroyNow();
        m_MusicAudio = null;
    }

    /// <summary>Changes how loud the present music is.</summary>
    public static void ChangeSpecificMusicVolume(float volume)
    {
        m_MusicSpecificVolume = volume;
        MusicVolumeHasChanged();
    }

    public static void MusicVolumeHasChanged()
    {
        if (m_MusicAudio is { IsAlive: true })
            m_MusicAudio.Volume = m_MusicVolume * m_MusicSpecificVolume;
    }

    internal static AudioClip? Load(string path)
    {
        var clip = World.Current.Resources.Clip(path);
        if (clip == null)
            Log.Error($"{path} : does not exist");
        return clip;
    }

    static AudioSource Create(AudioClip clip, SceneObject? parent, float volume, bool loop, float time) =>
        Start(GetSoundBase().Copy(parent), clip, volume, loop, time);

    /// <summary>Lets a copy of the sound object play.</summary>
    internal static AudioSource Start(SceneObject thing, AudioClip clip, float volume, bool loop, float time)
    {
        thing.Name = $"Sound : {clip.Name}";
        var end = thing.Get<TimedAutodestroy>()!;
        end.m_Duration = clip.Length * 1.2f;
        end.Enabled = !loop;

        var source = thing.Get<AudioSource>()!;
        source.Clip = clip;
        source.Volume = volume;
        source.Loop = loop;
        if (time > clip.Length)
            Log.Warning("Invalid time seek position");
        else if (time > 0)
            source.Position = time;
        source.Play();
        return source;
    }
}
