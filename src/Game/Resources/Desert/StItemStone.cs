using Quillfen.Tallyvale.Sound;

namespace Quillfen.Tallyvale;

/// <summary>A stone falls out of its rock, lies in the sand, and flies to its counter when it is tapped.</summary>
public sealed class StItemStone : ItemBase
{
    public enum State { Falling, GoToPacker, GoToBasket, None }

    /// <summary>The height at which it lies.</summary>
    public const float YGround = -4;

    /// <summary>The share of its speed that a bounce leaves.</summary>
    const float coefBounce = 0.12f;

    /// <summary>Until it is thrown it is only a picture of a stone, on a tray or on its way to a dealer.</summary>
    public State m_State = State.None;

    bool IsLoose => m_State == State.Falling && !m_IsInBasket;

    public override Model GetModelName() => Model.Stone;

    public override bool CanBeCollected() => m_State == State.Falling;

    public override void ManualUpdate()
    {
        if (!IsLoose || Owner.Position.Y >= YGround || m_Rigidbody is not { Velocity.Y: < 0 } body)
            return;
        body.Velocity = coefBounce * new Vector3(Chance.Between(-1, 2) * body.Velocity.X, -body.Velocity.Y, 0);
        if (body.Velocity.Length() is var speed and > 1)
            SoundMgr.PlaySoundOnCam(Sounds.StoneBounce, 0.1f * speed);
        Owner.Position = Owner.Position with { Y = YGround };
    }

    public override void OnTouchDown()
    {
        base.OnTouchDown();
        if (IsLoose)
            SendToBasket();
    }

    public override void ThrowIt(Vector2 vMin, Vector2 vMax)
    {
        m_State = State.Falling;
        StStage.Inst?.looseStones.Add(this);
        base.ThrowIt(vMin, vMax);
        if (m_Column == 0)
            Owner.LocalAngles = new(0, 0, Chance.Between(-40, 40));
    }

    public override void LeaveForPacker()
    {
        m_State = State.GoToPacker;
        base.LeaveForPacker();
    }

    public override void SendToBasket()
    {
        m_State = State.GoToBasket;
        LeaveGenerator();
        ActivatePhysic(false);
        base.SendToBasket();
    }
}
