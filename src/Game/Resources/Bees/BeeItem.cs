using Quillfen.Tallyvale.Core.Animation;

namespace Quillfen.Tallyvale;

/// <summary>A bee. In a swarm it flies about until it is caught or gets away; anywhere else it keeps still.</summary>
public sealed class BeeItem : ItemBase
{
    public enum State { None, Flying, Escaping, Basket }

    const float WingBeat = 0.06f, CaughtScale = 4;

    /// <summary>A moving target needs more room for the finger than a thing that lies still.</summary>
    const float CatchRadius = 1.1f;

    public State state;
    public Steering? steering;

    Sprite? wings;

    bool IsFree => state is State.Flying or State.Escaping;

    public override Model GetModelName() => Model.Bees;

    public void Fly() => state = State.Flying;

    /// <summary>Takes off, to fly around something at no more than so many units a frame.</summary>
    public void Fly(SceneObject target, float maxSpeed)
    {
        Fly();
        Owner.Add(steering = new() { target = target, maxSpeed = maxSpeed });
        Owner.GetBelow<CircleCollider>()?.Radius = CatchRadius;
        wings = Owner.GetBelow<Sprite>();
        if (wings != null)
            Run(AnimationUtils.Scale(wings.Owner, 0.3f, 1, 0.3f));
    }

    /// <summary>Heads straight for its target.</summary>
    public void Escape()
    {
        if (!IsFree)
            return;
        state = State.Escaping;
        steering?.wanderEnabled = false;
    }

    public override void ManualUpdate()
    {
        if (!IsFree || wings == null)
            return;
        wings.Picture = steering?.velocity.X > 0 ? "BeeItem: right" : "BeeItem: left";
        wings.Frame = (int)(Clock.Time / WingBeat) % 2;
    }

    public override void SetIsInBasket(bool isInBasket)
    {
        base.SetIsInBasket(isInBasket);
        if (isInBasket)
            steering?.Enabled = false;
    }

    public override void OnTouchDown()
    {
        base.OnTouchDown();
        if (IsFree && !m_IsInBasket)
            SendToBasket();
    }

    public override void SendToBasket()
    {
        if (IsFree && Owner.LocalScale.X < CaughtScale)
            Owner.LocalScale *= new Vector3(CaughtScale, CaughtScale, 1);
        state = State.Basket;
        steering?.Enabled = false;
        ActivatePhysic(false);
        BkCounterMgr.Inst?.SetCounterVisible(Model.Bees, true); // it is hidden until the first bee
        base.SendToBasket();
    }
}
