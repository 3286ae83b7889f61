using Quillfen.Tallyvale.Sound;

namespace Quillfen.Tallyvale.Actions;

/// <summary>Plays a sound after a delay and lasts until it has been heard.</summary>
public sealed class ActionPlaySound(string soundName, float volume, float delay) : ActionBase
{
    public string m_SoundName = soundName;
    public float m_Volume = volume;
    public float m_WaitLength = delay;
    public double m_StartTime, m_StartTimeStamp;
    public bool m_DoAction, m_Started;
    public AudioSource? m_SoundSource;

    public static ActionPlaySound CreatePlaySoundDefault(string soundName) => new(soundName, 1, 0);

    public override void StartAction()
    {
        base.StartAction();
        m_StartTime = Clock.FixedTime;
        m_DoAction = true;
        m_Started = false;
    }

    public override bool Update_LL()
    {
        if (m_Started)
            m_DoAction = m_SoundSource is { IsAlive: true, Clip: { } clip } && clip.Length > Clock.Time - m_StartTimeStamp;
        else if (Clock.FixedTime > m_StartTime + m_WaitLength)
        {
            m_SoundSource = SoundMgr.PlaySoundOnCam(m_SoundName, m_Volume);
            m_StartTimeStamp = Clock.Time;
            m_Started = true;
        }
        if (m_DoAction)
            return true;
        EndAction();
        return false;
    }

    public override void EndAction() => Stop();

    public void Stop()
    {
        if (m_SoundSource is { IsAlive: true })
            m_SoundSource.Owner.Destroy();
        m_SoundSource = null;
    }
}
