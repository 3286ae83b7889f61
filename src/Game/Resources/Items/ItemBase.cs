using System.Diagnostics.CodeAnalysis;
using Quillfen.Tallyvale.Utilities;

namespace Quillfen.Tallyvale;

/// <summary>One piece of a resource, in the world or in the basket: an apple, a basket of ten coins, a crate of a hundred fish.</summary>
public abstract class ItemBase : Touchable
{
    /// <summary>Which of its model's looks an item wears.</summary>
    public enum ModelType { Positiv, Zero, Negativ, Trace }

    /// <summary>On its way to the counter an item is this much larger.</summary>
    const float FlightScale = 1.5f;

    public bool m_IsInBasket, m_IsInHand, m_IsInAnimation;

    /// <summary>The item is worth 10 to this power.</summary>
    public int m_Column;

    public ModelType m_ModelType;

    /// <summary>Its worth: below zero for a cost, zero for what is used up.</summary>
    public float m_Value;

    public Vector3 m_Pos;
    public Body? m_Rigidbody;
    public Model m_ModelName;

    /// <summary>It was sent to its counter.</summary>
    public bool m_AlreadyClicked;

    /// <summary>What is seen of it; none once it is destroyed.</summary>
    public SceneObject? m_GO;

    public GeneratorBase? m_ParentGenerator;

    /// <summary>Its arrival at the counter counts for one more.</summary>
    public bool m_ApplyCount;

    /// <summary>How large its picture is at scale 1, where that has been measured: a fish is long, a full basket is high.</summary>
    public Vector2 footprint = Vector2.One;

    bool wasDestroyed;

    // A destroyed item still knows where it was last.
    SceneObject Thing => m_GO ?? Owner;

    protected override void OnStarted()
    {
        if (m_GO == null && !wasDestroyed)
            m_GO = Owner.GetBelow<Sprite>()?.Owner;
        m_Rigidbody = Get<Body>();
    }

    public abstract Model GetModelName();

    public static ModelType GetModelType(float value) => value > 0 ? ModelType.Positiv : value < 0 ? ModelType.Negativ : ModelType.Zero;

    [MemberNotNullWhen(true, nameof(m_GO))]
    public bool isAlive() => m_GO is { IsAlive: true };

    public virtual void LogicUpdate(TimeSpan elapsed) { }

    public virtual bool CanBeCollected() => true;

    /// <summary>Takes the whole item away, not this component alone.</summary>
    public new virtual void Destroy()
    {
        if (isAlive())
            m_GO.Destroy();
        (m_GO, wasDestroyed) = (null, true);
    }

    public virtual Vector3 GetPos() => Thing.Position;

    public virtual Vector3 GetLocalPos() => Thing.LocalPosition;

    public virtual void SetPos(Vector3 position) => m_Pos = Thing.Position = position;

    public virtual void SetLocalPos(Vector3 position)
    {
        Thing.LocalPosition = position;
        m_Pos = Thing.Position;
    }

    public float ScaleToFit(Vector2 room) => Math.Min(room.X / footprint.X, room.Y / footprint.Y);

    public virtual void SetIsInBasket(bool isInBasket) => m_IsInBasket = isInBasket;

    /// <summary>Lets it fall and be tapped, or leaves it to the code: taps then pass it by.</summary>
    public virtual void ActivatePhysic(bool on)
    {
        if (Thing.GetBelow<Body>(includeInactive: true) is { } body)
            body.IsKinematic = !on;
        foreach (var shape in Owner.GetAllBelow<Collider>(includeInactive: true))
            if (!shape.IsTrigger)
                shape.Enabled = on;
    }

    public virtual void SetValue(float value)
    {
        BkBasket.Inst?.m_CurrentModel?.SetValue(this, value);
        m_Value = value;
    }

    /// <summary>A new item of the same column at the same place, worth nothing. This one stays as it is.</summary>
    public virtual ItemBase CopyToZero(ModelBase model) => Copy(model, ModelType.Zero);

    public virtual ItemBase CopyToPositiv(ModelBase model) => Copy(model, ModelType.Positiv);

    /// <summary>The tray below it moves sideways.</summary>
    public virtual void FX_BasketMove(float dx) { }

    /// <summary>Turns it as a wobble does after so many seconds.</summary>
    public virtual void FX_Shake(float t)
    {
        var swing = MathF.Sin(20 * t) * MathF.Sin(3 * t);
        Thing.Angles = new(0, 0, 15 * swing * swing * swing);
    }

    /// <summary>Flies it to its counter. It is gathered from this moment on, so a save during the flight loses nothing.</summary>
    public virtual void SendToBasket()
    {
        if (m_AlreadyClicked)
            return;
        m_AlreadyClicked = true;
        if (Owner.LocalScale.X < FlightScale)
            Owner.LocalScale *= new Vector3(FlightScale, FlightScale, 1);

        var counter = BkCounterMgr.Of(GetModelName());
        counter.AddNbUnknown(1, m_Column);
        BkBasket.Inst!.MActionManager.Add(new ActionGoToCounter(this, counter, m_ApplyCount, 1));
    }

    /// <summary>It is the child's, but still lies at a stall: it does nothing by itself, and a save counts it as gathered.</summary>
    public void LieForTheTaking()
    {
        SetIsInBasket(true);
        BkCounterMgr.Of(GetModelName()).owed.AddNbUnknown(1, m_Column);
    }

    /// <summary>The child picks up what lay for the taking.</summary>
    public void BeTaken()
    {
        BkCounterMgr.Of(GetModelName()).owed.AddNbUnknown(-1, m_Column);
        Owner.SetHittable(false); // the next tap is meant for the rest of the heap
        SendToBasket();
    }

    /// <summary>Whoever made or kept it does so no longer.</summary>
    public void LeaveGenerator()
    {
        m_ParentGenerator?.ItemIsLeaving(this);
        m_ParentGenerator = null;
    }

    /// <summary>From now on the packer moves it, and taps pass it by.</summary>
    public virtual void LeaveForPacker() => ActivatePhysic(false);

    /// <summary>Each part of its speed lies between that of vMin and that of the difference: all throws of the game are tuned to this.</summary>
    public virtual void ThrowIt(Vector2 vMin, Vector2 vMax)
    {
        ActivatePhysic(true);
        m_Rigidbody ??= Get<Body>() ?? throw new InvalidOperationException($"{this} has no body to throw.");
        m_Rigidbody.Velocity = new(Chance.Between(vMin.X, vMax.X - vMin.X), Chance.Between(vMin.Y, vMax.Y - vMin.Y), 0);
        m_Rigidbody.UsesGravity = true;
    }

    ItemBase Copy(ModelBase model, ModelType type)
    {
        m_Pos = Thing.LocalPosition;
        return model.CreateItem(Thing.Parent, m_Pos, m_Column, type);
    }
}
