using Quillfen.Tallyvale.Actions;
using static Quillfen.Tallyvale.Actions.Script;
using static Quillfen.Tallyvale.Maths.InterpolateFct;

namespace Quillfen.Tallyvale.Sound;

/// <summary>The sound of a place, over and over. It takes over softly from the place before, and is as loud as the family wants music.</summary>
public sealed class SoundAmbiance(AppPrefManager appPrefManager) : Component
{
    const float FadeTime = 2;

    public required AudioClip m_Sound;
    public float m_Volume = 1;

    readonly ActionManager mActManager = new();
    AudioSource? m_Source;
    float m_VolumeTmp;
    bool m_FadingOut;

    protected override void OnStarted()
    {
        m_Source = SoundMgr.PlaySound(m_Sound, Owner, volume: 0, loop: true);
        Init();
    }

    protected override void OnFrame()
    {
        mActManager.Update();
        if (m_Source is { IsAlive: true })
            m_Source.Volume = m_VolumeTmp * appPrefManager.musicVolume;
    }

    public void Init()
    {
        foreach (var other in World.Scenes.FindAll<SoundAmbiance>())
            if (other != this)
                other.FadeOut(destroy: true);
        FadeIn();
    }

    public void FadeIn() => mActManager.Add(FadeIn_LL());

    public void FadeOut(bool destroy)
    {
        if (m_FadingOut)
            return;
        m_FadingOut = true;
        mActManager.RemoveAll(); // it may still be fading in
        mActManager.Add(FadeOut_LL(destroy));
    }

    public void Restart()
    {
        m_Source?.Stop();
        m_Source?.Play();
    }

    public ActionSerie FadeIn_LL() => InTurn(Fade(0, m_Volume));

    public ActionSerie FadeOut_LL(bool destroy) => InTurn(
        Fade(m_VolumeTmp, 0),
        Do(() =>
        {
            m_FadingOut = false;
            if (destroy)
                Owner.Destroy();
        }));

    ActionInterpolate Fade(float from, float to)
    {
        var change = new ActionInterpolate(Equations.Linear, from, to, FadeTime);
        change.m_UpdateValue = () => m_VolumeTmp = change.GetValue();
        return change;
    }
}
