using Quillfen.Tallyvale.Scenes;

namespace Quillfen.Tallyvale;

/// <summary>A nugget flies to its counter at the first tap that reaches it.</summary>
public sealed class GoldItem : ItemBase
{
    public enum State { OnWall, GoToBasket, None }

    public State m_State;

    SceneObject? shine;

    public override Model GetModelName() => Model.Gold;

    /// <summary>From now on it shines out between the rocks, and waits to be found.</summary>
    public void StickInWall()
    {
        ActivatePhysic(false);
        Owner.SetHittable(true);
        Owner.LocalScale = new(1.1f, 1.1f, 1);
        Owner.Add(shine = MineLevel.Shine());
    }

    public override void OnTouchDown()
    {
        base.OnTouchDown();
        if (m_State == State.OnWall && !m_IsInBasket)
            SendToBasket();
    }

    public override void SendToBasket()
    {
        m_State = State.GoToBasket;
        ActivatePhysic(false);
        Owner.SetHittable(false); // the next tap is meant for what lies behind it
        shine?.Active = false;
        base.SendToBasket();
    }
}
