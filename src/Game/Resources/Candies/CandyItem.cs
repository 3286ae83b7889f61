using Quillfen.Tallyvale.Sound;

namespace Quillfen.Tallyvale;

/// <summary>A candy flies out of a house, lies in the grass, and goes to its counter when it is tapped.</summary>
public sealed class CandyItem : ItemBase
{
    public enum State { Falling, GoToPacker, GoToBasket, None }

    /// <summary>The share of its speed that a bounce leaves.</summary>
    const float coefBounce = 0.12f;

    /// <summary>A bounce slower than this is the last.</summary>
    const float RestingSpeed = 0.1f;

    /// <summary>Until it is thrown it is only a picture of a candy, on a tray or on its way to a dealer.</summary>
    public State m_State = State.None;

    /// <summary>Height in the world at which it lies.</summary>
    public float YGround = -4;

    /// <summary>It turns round so far to the left and right of its parent.</summary>
    public float reach = float.PositiveInfinity;

    bool IsLoose => m_State == State.Falling && !m_IsInBasket;

    public override Model GetModelName() => Model.Candy;

    public override bool CanBeCollected() => m_State == State.Falling;

    public override void ManualUpdate()
    {
        if (!IsLoose || m_Rigidbody is not { } body)
            return;
        var (speed, aside) = (body.Velocity, Owner.LocalPosition.X);
        if (Math.Abs(aside) > reach && aside * speed.X > 0)
            speed.X = -speed.X;
        if (Owner.Position.Y < YGround && speed.Y < 0)
        {
            speed = coefBounce * new Vector3(Chance.Between(-1, 2) * speed.X, -speed.Y, 0);
            if (speed.Length() > 1 && Camera.Main.View.Contains(Owner.Position.AsVector2()))
                SoundMgr.PlaySoundOnCam(Sounds.StoneBounce, 0.1f * speed.Length());
            Owner.Position = Owner.Position with { Y = YGround };
            // PERF: hundreds may lie about, and each that falls is tested against every shape.
            body.IsKinematic = speed.Length() < RestingSpeed;
        }
        body.Velocity = speed;
    }

    public override void OnTouchDown()
    {
        base.OnTouchDown();
        if (IsLoose)
            SendToBasket();
    }

    public void ThrowIt(Vector2 vMin, Vector2 vMax, float ground)
    {
        YGround = ground;
        ThrowIt(vMin, vMax);
    }

    public override void ThrowIt(Vector2 vMin, Vector2 vMax)
    {
        m_State = State.Falling;
        base.ThrowIt(vMin, vMax);
    }

    public override void SendToBasket()
    {
        m_State = State.GoToBasket;
        ActivatePhysic(false);
        base.SendToBasket();
    }
}
