using Quillfen.Tallyvale.Sound;
using Quillfen.Tallyvale.Utilities;
using static Quillfen.Tallyvale.Core.ScTreasure;

namespace Quillfen.Tallyvale;

/// <summary>
/// Gives every stage its music, its air and a noise now and then. The map has no music of its own:
/// that of the stage which the child has left goes on quietly.
/// </summary>
public sealed class MapMusicManager(AppPrefManager? appPrefManager) : Component
{
    const float ShareOnMap = 0.55f, ShutDownTime = 1, RandomFxVolume = 0.4f;

    static readonly Dictionary<StageChoice, string> ambienceMusicMap = new()
    {
        [StageChoice.Apple] = Sounds.ForestMusic,
        [StageChoice.Market] = Sounds.ForestMusic,
        [StageChoice.Fish] = Sounds.LakeMusic,
        [StageChoice.Market2] = Sounds.LakeMusic,
        [StageChoice.Stone] = Sounds.DesertMusic,
        [StageChoice.Gold] = Sounds.MineMusic,
        [StageChoice.Market4] = Sounds.MineMusic,
        [StageChoice.Diamond] = Sounds.CaveMusic,
        [StageChoice.Market3] = Sounds.MarketMusic,
        [StageChoice.Market5] = Sounds.MarketMusic,
    };

    static readonly Dictionary<StageChoice, string> ambienceAtmosphereMap = new()
    {
        [StageChoice.Map] = Sounds.MapAmbience,
        [StageChoice.Apple] = Sounds.ForestAmbience,
        [StageChoice.Market] = Sounds.ForestAmbience,
        [StageChoice.Market3] = Sounds.ForestAmbience,
        [StageChoice.Market5] = Sounds.ForestAmbience,
        [StageChoice.Fish] = Sounds.LakeAmbience,
        [StageChoice.Market2] = Sounds.LakeAmbience,
        [StageChoice.Stone] = Sounds.DesertAmbience,
        [StageChoice.Gold] = Sounds.MineAmbience,
        [StageChoice.Market4] = Sounds.MineAmbience,
        [StageChoice.Diamond] = Sounds.MineAmbience,
    };

    static readonly Dictionary<StageChoice, string[]> ambienceRandomFxMap = new()
    {
        [StageChoice.Map] = [Sounds.Map0, Sounds.Map1],
        [StageChoice.Apple] = [Sounds.Forest0, Sounds.Forest2, Sounds.Forest4],
        [StageChoice.Fish] = [Sounds.Water0, Sounds.Water1],
        [StageChoice.Stone] = [Sounds.Desert1],
        [StageChoice.Gold] = [Sounds.Mine0, Sounds.Mine1, Sounds.Mine2, Sounds.Mine5, Sounds.Mine6, Sounds.Mine7],
        [StageChoice.Diamond] = [Sounds.Treasure1, Sounds.Treasure3, Sounds.Mine0, Sounds.Mine1, Sounds.Mine2],
    };

    /// <summary>In seconds; a variance is how far chance moves the time before it.</summary>
    public float musicFadeInTime = 0.5f, musicFadeOutTime = 0.5f, musicDelayTime = 6, musicDelayTimeVariance = 3;
    public float randomFxInterval = 20, randomFxIntervalVariance = 5;

    /// <summary>Silences the music for a great moment.</summary>
    public bool shutDownMusic;

    /// <summary>Where each track goes on when it is heard again.</summary>
    readonly Dictionary<string, float> musicTimeMap = [];

    /// <summary>Only kept: an air always begins anew.</summary>
    readonly Dictionary<StageChoice, float> atmosphereTimeMap = [];

    readonly Dictionary<StageChoice, AudioSource?> musicAudioMap = [], atmosphereAudioMap = [];

    /// <summary>The last three stages, newest first.</summary>
    readonly List<StageChoice> ambienceHistory = [StageChoice.Map, StageChoice.Map, StageChoice.Map];

    bool shutDownMusicOld;
    Routine? volumeChange;
    AudioSource? fadingAway;

    public StageChoice AmbienceCurrent => ambienceHistory[0];
    public StageChoice AmbiencePrevious => ambienceHistory[1];
    public StageChoice AmbienceBeforePrevious => ambienceHistory[2];

    bool IsOnMap => AmbienceCurrent == StageChoice.Map;

    /// <summary>The stage whose music is heard.</summary>
    StageChoice HeardStage => IsOnMap ? AmbiencePrevious : AmbienceCurrent;

    float FamilyVolume => appPrefManager?.musicVolume ?? AppPrefManager.MusicDefaultVolume;

    /// <summary>What a shut-down silences, and the volume that it takes away. Both follow the child to the map.</summary>
    AudioSource? shutDownMusicAudioSource => GetMusic(HeardStage);
    float shutDownMusicVolume => IsOnMap ? ShareOnMap * FamilyVolume : FamilyVolume;

    /// <summary>Where every change of the music's volume ends.</summary>
    float WantedVolume => shutDownMusic ? 0 : shutDownMusicVolume;

    protected override void OnFrame()
    {
        FollowTrack();
        if (shutDownMusic != shutDownMusicOld)
            ChangeVolume(shutDownMusicAudioSource, ShutDownTime);
        shutDownMusicOld = shutDownMusic;
    }

    public void OnEnterStage(StageChoice stage)
    {
        var (leftStage, oldMusic) = (HeardStage, GetMusic(HeardStage));
        PushAmbience(stage);
        GetAtmosphere(AmbiencePrevious)?.Owner.DestroyNow();
        CreateAtmosphere(stage);
        var comesFromMap = AmbiencePrevious == StageChoice.Map;
        if (IsOnMap && !comesFromMap)
        {
            ChangeVolume(oldMusic, musicFadeOutTime);
            return;
        }

        StopRoutines();
        Alive(fadingAway)?.Owner.DestroyNow();
        Run(AnimateRandomFx(Chance.Between(1, 3)));
        if (!comesFromMap || GetAmbienceMusic(leftStage) != GetAmbienceMusic(stage))
        {
            musicAudioMap.Remove(leftStage);
            fadingAway = oldMusic;
            Run(AnimateMusic(oldMusic, oldMusic?.Volume ?? 0, 0, musicFadeOutTime, delay: 0, destroy: true));
            ChangeVolume(CreateMusic(stage), musicFadeInTime, musicFadeOutTime + musicDelayTime);
        }
        else if (oldMusic == null)
            ChangeVolume(CreateMusic(stage), musicFadeInTime, ObtainMusicDelay());
        else
        {
            // The same track: its source is handed on, so that not a note is lost or heard twice.
            musicAudioMap.Remove(leftStage);
            ChangeVolume(musicAudioMap[stage] = oldMusic, musicFadeOutTime);
        }
    }

    public void OnLeaveStage(StageChoice stage) { }

    public void PushAmbience(StageChoice stage)
    {
        ambienceHistory.RemoveAt(ambienceHistory.Count - 1);
        ambienceHistory.Insert(0, stage);
    }

    public static string? GetAmbienceMusic(StageChoice stage) => ambienceMusicMap.GetValueOrDefault(stage);
    public static string? GetAmbienceAtmosphere(StageChoice stage) => ambienceAtmosphereMap.GetValueOrDefault(stage);

    public AudioSource? GetMusic(StageChoice stage) => Alive(musicAudioMap.GetValueOrDefault(stage));
    public AudioSource? GetAtmosphere(StageChoice stage) => Alive(atmosphereAudioMap.GetValueOrDefault(stage));
    public AudioSource? ObtainMusic(StageChoice stage) => GetMusic(stage) ?? CreateMusic(stage);
    public AudioSource? ObtainAtmosphere(StageChoice stage) => GetAtmosphere(stage) ?? CreateAtmosphere(stage);

    public float ObtainMusicDelay() => musicDelayTime + Chance.Between(-musicDelayTimeVariance, musicDelayTimeVariance);
    public float ObtainRandomFxInterval() => randomFxInterval + Chance.Between(-randomFxIntervalVariance, randomFxIntervalVariance);

    /// <summary>The track goes on where it was, silent until it is faded in.</summary>
    AudioSource? CreateMusic(StageChoice stage)
    {
        if (GetAmbienceMusic(stage) is not { } path)
            return null;
        var music = SoundMgr.PlaySoundOnCam(path, volume: 0, loop: false, musicTimeMap.GetValueOrDefault(path));
        music?.Get<TimedAutodestroy>()!.Enabled = false; // with the pause before it, it lives longer than its clip
        return musicAudioMap[stage] = music;
    }

    AudioSource? CreateAtmosphere(StageChoice stage) => atmosphereAudioMap[stage] = GetAmbienceAtmosphere(stage) is { } path
        ? SoundMgr.PlaySoundOnCam(path, FamilyVolume, loop: true, atmosphereTimeMap.GetValueOrDefault(stage))
        : null;

    /// <summary>Notes how far the track has come. One that is over begins again after a rest, but not on the map.</summary>
    void FollowTrack()
    {
        if (GetMusic(HeardStage) is not { } music)
            return;
        musicTimeMap[GetAmbienceMusic(HeardStage)!] = music.IsPlaying ? music.Position : 0;
        if (music.IsPlaying)
            return;
        music.Owner.DestroyNow();
        if (shutDownMusic)
            CreateMusic(HeardStage); // it has had its rest, and must be there when the great moment is over
        else if (!IsOnMap)
            Run(PlayAgain(AmbienceCurrent));
    }

    IEnumerator<Wait?> PlayAgain(StageChoice stage)
    {
        yield return Wait.Seconds(2 * ObtainMusicDelay());
        ChangeVolume(CreateMusic(stage), musicFadeInTime);
    }

    /// <summary>A later change takes the place of one that has not ended.</summary>
    void ChangeVolume(AudioSource? music, float duration, float delay = 0)
    {
        volumeChange?.Stop();
        volumeChange = Run(AnimateMusic(music, music?.Volume ?? 0, WantedVolume, duration, delay, destroy: false));
    }

    static IEnumerator<Wait?> AnimateMusic(AudioSource? source, float origin, float target, float duration, float delay, bool destroy)
    {
        if (source == null)
            yield break;
        source.Volume = origin;
        if (delay > 0)
            yield return Wait.Seconds(delay);
        yield return Wait.For(Fade(source, origin, target, duration));
        if (destroy)
            source.Owner.DestroyNow();
    }

    static IEnumerator<Wait?> Fade(AudioSource source, float origin, float target, float duration)
    {
        for (var elapsed = 0f; elapsed < duration && source.IsAlive; elapsed += Clock.Delta)
        {
            source.Volume = float.Lerp(origin, target, elapsed / duration);
            yield return null;
        }
        source.Volume = target;
    }

    IEnumerator<Wait?> AnimateRandomFx(float delay)
    {
        yield return Wait.Seconds(delay);
        while (true)
        {
            yield return Wait.Seconds(ObtainRandomFxInterval());
            if (ambienceRandomFxMap.TryGetValue(AmbienceCurrent, out var noises))
                SoundMgr.PlaySoundOnCam(Sounds.OneOf(noises), RandomFxVolume);
        }
    }

    static AudioSource? Alive(AudioSource? source) => source is { IsAlive: true } ? source : null;
}
