using Quillfen.Tallyvale.Core.Animation;
using Quillfen.Tallyvale.Sound;
using Quillfen.Tallyvale.Utilities;

namespace Quillfen.Tallyvale;

public enum DiamondState
{
    /// <summary>An empty place.</summary>
    Unachieved,

    /// <summary>The next to be had.</summary>
    Achievable,

    /// <summary>The one that was won last.</summary>
    Achieved,

    /// <summary>Won, and a line of light leads on from it.</summary>
    NextAchieved,
}

/// <summary>One diamond and its place. Those on the counter and in the guide's hands have only some of its lights.</summary>
public sealed class Diamond : Component
{
    const float Volume = 0.4f;

    public required Sprite achieved, unachieved;

    /// <summary>Lies over the diamond as its dark shape, so that one not yet won only glimmers through.</summary>
    public required SpritePulsion pulsion;

    /// <summary>Beckons in the empty place of the next diamond.</summary>
    public SceneObject? promise;

    public DrawnEffect? shining, glow, beam, explosion, explosionRing;

    /// <summary>The next diamond is seen under its pulsing shape, instead of as a promise.</summary>
    public bool animatePulsion;
    public float unachievedAlphaMin = 0.3f, unachievedAlphaMax = 0.7f, unachievedPulsionDuration = 1;

    /// <summary>One that is not won goes back to the size that it began with; one that is won goes to 1, unless it respects its size.</summary>
    public bool resetOriginalSize = true, respectOriginalSize;

    DiamondState state, stateOld;
    Vector3 notAchievedSize;
    bool initialized, isShownAhead;

    /// <summary>A new state shows in the next frame.</summary>
    public DiamondState State { get => state; set => state = value; }
    public DiamondState StateOld { get => stateOld; set => stateOld = value; }

    public DrawnEffect? Beam => beam;
    public DrawnEffect? Explosion => explosion;
    public DrawnEffect? ExplosionRing => explosionRing;

    bool IsWon => state is DiamondState.Achieved or DiamondState.NextAchieved;

    protected override void OnEnabled()
    {
        if (initialized)
            UpdateState(changed: false);
    }

    protected override void OnStarted()
    {
        notAchievedSize = Owner.LocalScale;
        UpdateState(changed: false);
        Get<Touchable>()?.m_TouchUp = () =>
        {
            if (IsWon)
                ExplodeSafe();
        };
        initialized = true;
    }

    protected override void OnFrame()
    {
        if (state != stateOld)
            UpdateState(changed: true);
    }

    /// <summary>It has been paid for: it is seen whole, though it does not shine yet.</summary>
    public void ShowAhead()
    {
        (state, isShownAhead) = (DiamondState.Achievable, true);
        ShowPictures();
    }

    public void UpdateState(bool changed)
    {
        stateOld = state;
        isShownAhead &= state == DiamondState.Achievable;
        ShowPictures();
        Switch(glow, IsWon);
        Switch(shining, IsWon);
        if (changed && state == DiamondState.NextAchieved && beam is { IsPlaying: false })
            SoundMgr.PlaySoundOnCam(Sounds.CaveBuyDiam, Volume);
        Switch(beam, state == DiamondState.NextAchieved);

        if (!IsWon && resetOriginalSize)
            Owner.LocalScale = notAchievedSize;
        else if (state != DiamondState.Unachieved && !respectOriginalSize)
            Owner.LocalScale = Vector3.One;
    }

    /// <summary>The burst of light alone.</summary>
    public void Burst()
    {
        explosion?.Play();
        explosionRing?.Play();
    }

    public void Explode()
    {
        Burst();
        SoundMgr.PlaySoundOnCam(Sounds.DiamantGoToConstellation, Volume);
    }

    /// <summary>For impatient fingers: a burst takes the place of the one before it.</summary>
    public void ExplodeSafe()
    {
        explosion?.Stop();
        explosionRing?.Stop();
        Explode();
    }

    void ShowPictures()
    {
        var isNext = state == DiamondState.Achievable && !isShownAhead;
        unachieved.Enabled = !IsWon && !isShownAhead;
        achieved.Enabled = !unachieved.Enabled || isNext && animatePulsion;
        promise?.Active = isNext && !animatePulsion;
        if (isNext && animatePulsion)
        {
            pulsion.Owner.Active = true;
            pulsion.Pulse(unachievedAlphaMin, unachievedAlphaMax, unachievedPulsionDuration);
        }
        else
            pulsion.Depulse(fadeOut: IsWon, fadeOutDeactivation: IsWon);
    }

    static void Switch(DrawnEffect? effect, bool on)
    {
        if (!on)
            effect?.Stop();
        else if (effect is { IsPlaying: false })
            effect.Play();
    }
}
