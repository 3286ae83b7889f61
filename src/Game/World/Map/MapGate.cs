using Quillfen.Tallyvale.Core.Animation;
using Quillfen.Tallyvale.Utilities;

namespace Quillfen.Tallyvale;

/// <summary>The barrier and the fog before an area that the child has not yet earned.</summary>
public sealed class MapGate : Component
{
    public enum GateState
    {
        Normal,

        /// <summary>It glows and bobs: it is about to go.</summary>
        Shine,

        /// <summary>It has gone, and the area behind it is open.</summary>
        Closed,
    }

    public delegate void MapSubStageEvent(MapGate gate);

    const float VanishSeconds = 0.2f;

    public event MapSubStageEvent? OnClicked;

    /// <summary>The fog, the barrier and the light behind it.</summary>
    public required Sprite polygon, gate, halo;
    public required Touchable touchable;
    public required Levitator levitator;
    public required ParticleSystem clouds;

    /// <summary>Tints of the fog.</summary>
    public Colour normal = Colour.White, shine = Colour.FromHex("FFF6D8");

    /// <summary>Whether it goes in a burst of clouds.</summary>
    public bool animationEnabled = true;

    GateState state, stateOld;

    /// <summary>A new state shows in the next frame.</summary>
    public GateState State { get => state; set => state = value; }

    protected override void OnCreated() => touchable.m_TouchUp = () => OnClicked?.Invoke(this);

    // What happened while the map was hidden is not played.
    protected override void OnEnabled()
    {
        if (state == GateState.Closed)
            Close();
        else
            UpdateState();
    }

    protected override void OnFrame()
    {
        if (state != stateOld)
            UpdateState();
    }

    public void UpdateState()
    {
        stateOld = state;
        StopRoutines();
        levitator.Enabled = halo.Owner.Active = state == GateState.Shine;
        touchable.Get<Collider>()!.Enabled = state != GateState.Closed;
        if (state != GateState.Closed)
        {
            (polygon.Colour, gate.Alpha) = (state == GateState.Shine ? shine : normal, 1);
            polygon.Enabled = gate.Enabled = true;
        }
        else if (animationEnabled)
            Run(CloseAnimation());
        else
            Close();
    }

    public void Close()
    {
        stateOld = state;
        Owner.Active = false;
    }

    public IEnumerator<Wait?> CloseAnimation()
    {
        clouds.Play();
        Run(AnimationUtils.Fade(gate, 1, 0, VanishSeconds));
        yield return Wait.For(AnimationUtils.Fade(polygon, 1, 0, VanishSeconds));
        polygon.Enabled = gate.Enabled = false;
        while (clouds.IsPlaying)
            yield return null;
        Close();
    }
}
