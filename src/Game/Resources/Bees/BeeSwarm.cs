using Quillfen.Tallyvale.Sound;

namespace Quillfen.Tallyvale;

/// <summary>A swarm of bees that hovers for a while wherever the child looks, and then escapes upwards.</summary>
public sealed class BeeSwarm(SceneObject center, SceneObject container) : Component
{
    public enum State { Empty, Flying, Escaping }

    /// <summary>Before everything that stands in a stage, and before its price bubbles.</summary>
    const float Depth = -6;

    const float RingRadius = 1.5f, RoamingReach = 2, EscapeHeight = 20, GlowAlpha = 0.65f;

    /// <summary>How far a bee gets in a frame at most. Each has a speed of its own.</summary>
    static readonly Interval topSpeed = new(0.1f, 0.6f);

    /// <summary>What the bees steer to, and what they hang below.</summary>
    public readonly SceneObject center = center, container = container;

    public readonly List<BeeItem> bees = [];
    public State state, stateOld;

    /// <summary>Logic time in the present state.</summary>
    public TimeSpan stateElapsed;

    public float stateProgress, stateDuration, flyingDuration, escapingDuration;
    public int flyingBeeCount;

    /// <summary>Seconds since the centre last moved, and until it moves next.</summary>
    public float elapsedCenter, duration = 1;

    readonly Sprite glow = new("BeeSwarm: Center") { Alpha = 0 };

    static Vector3 MiddleOfView => Camera.Main.Owner.Position with { Z = Depth };

    /// <summary>A swarm for a stage, to be put directly below the stage's object.</summary>
    public static SceneObject Build()
    {
        var (center, container) = (new SceneObject("Center", z: Depth), new SceneObject("Container", z: Depth));
        var swarm = new BeeSwarm(center, container);
        return new("BeeSwarm") { swarm, center, container, new SceneObject("Glow", z: Depth + 0.1f) { swarm.glow } };
    }

    public State GetState() => state;
    public static float GetCurrentRatio() => World.Current.Screen.Shape;

    public void LogicUpdate(TimeSpan elapsed) => stateElapsed += elapsed;

    public void Fly() => state = State.Flying;

    public void Fly(float flightSeconds, int beeCount, float escapeSeconds)
    {
        (flyingDuration, flyingBeeCount, escapingDuration) = (flightSeconds, beeCount, escapeSeconds);
        Fly();
    }

    protected override void OnFrame()
    {
        if (state != stateOld)
            UpdateStateStart(state);
        bees.RemoveAll(static bee => !bee.isAlive());
        Glow();
        if (state == State.Empty)
            return;
        stateProgress = (float)stateElapsed.TotalSeconds / stateDuration;
        if (bees.Count == 0 || stateProgress >= 1)
            EndState();
        else if (state == State.Flying)
            MoveCenter();
    }

    public void UpdateStateStart(State started)
    {
        (stateElapsed, stateOld) = (TimeSpan.Zero, started);
        stateDuration = started == State.Flying ? flyingDuration : escapingDuration;
        if (started == State.Flying)
            MakeBees();
        else if (started == State.Escaping)
            SendBeesAway();
    }

    void EndState()
    {
        state = state == State.Flying ? State.Escaping : State.Empty;
        if (state == State.Empty)
            bees.ForEach(static bee => bee.Destroy());
    }

    void MakeBees()
    {
        bees.Clear();
        center.Position = MiddleOfView;
        glow.Owner.Position = center.Position with { Z = glow.Owner.Position.Z };
        for (var i = 0; i < flyingBeeCount; i++)
        {
            var (y, x) = MathF.SinCos(MathF.Tau * i / flyingBeeCount);
            var place = container.ToLocal(center.Position + RingRadius * new Vector3(x, y, 0));
            var bee = (BeeItem)ModelBank.GetModel(Model.Bees).CreateItem(container, place, 0, ItemBase.ModelType.Positiv);
            bee.Fly(center, topSpeed.Draw());
            bees.Add(bee);
        }
    }

    void SendBeesAway()
    {
        center.Position = MiddleOfView + new Vector3(Chance.Whole(-3, 4), EscapeHeight, 0);
        bees.ForEach(static bee => bee.Escape());
    }

    void MoveCenter()
    {
        elapsedCenter += Clock.Delta;
        if (elapsedCenter <= duration)
            return;
        (elapsedCenter, duration) = (0, Chance.Between(0.6f, 2.2f));
        if (BkBasket.Inst is not { m_IsOpen: true } && Math.Abs(Camera.Main.WorldToViewport(center.Position).X) < 1)
            SoundMgr.PlaySoundOnCam(Sounds.BeesFizz, 0.2f);
        center.Position = MiddleOfView + new Vector3(Chance.Between(-RoamingReach, RoamingReach), Chance.Between(-RoamingReach, RoamingReach), 0);
    }

    // The centre leaps; the haze drifts after it, and fades as the bees flee.
    void Glow()
    {
        var wanted = state == State.Flying ? GlowAlpha + 0.15f * (float)Math.Sin(2 * Clock.Time) : 0;
        glow.Alpha += Math.Clamp(wanted - glow.Alpha, -Clock.Delta, Clock.Delta);
        if (state == State.Flying)
            glow.Owner.Position = Vector3.Lerp(glow.Owner.Position, center.Position with { Z = glow.Owner.Position.Z }, Clock.Delta);
    }
}
