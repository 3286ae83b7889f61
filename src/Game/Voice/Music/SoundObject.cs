namespace Quillfen.Tallyvale.Sound;

/// <summary>
/// Music that is read beside the game first, so that no frame waits for it.
/// Nothing in the game uses this class. <see cref="SoundMgr"/> plays all music; its template only has the same name.
/// </summary>
public sealed class SoundObject : Component
{
    public string m_MusicName = "";
    public float m_MusicVolume;

    /// <summary>A copy of the sound manager's template.</summary>
    public SceneObject? m_Sound;

    public void PlayMusique_Async(SceneObject sound, string path, float volume)
    {
        (m_Sound, m_MusicName, m_MusicVolume) = (sound, path, volume);
        Run(PlayMusique_Routine());
    }

    IEnumerator<Wait?> PlayMusique_Routine()
    {
        Log.Info($"Loading Start {Clock.Time}");
        if (SoundMgr.Load(m_MusicName) is not { } clip)
            yield break;
        var load = clip.Load();
        while (!load.IsCompleted)
            yield return null;
        Log.Info($"Loading Done {Clock.Time}");
        SoundMgr.Start(m_Sound!, clip, m_MusicVolume, loop: true, time: 0);
    }
}
