using Quillfen.Tallyvale.Actions;
using Quillfen.Tallyvale.Sound;
using static Quillfen.Tallyvale.Maths.InterpolateFct;

namespace Quillfen.Tallyvale;

/// <summary>The flight of one item between a counter and the world: it swings back a little, then shoots off.</summary>
public abstract class ActionCounterFlight(BkCounter counter) : ActionBase
{
    public readonly BkCounter m_Counter = counter;
    public ItemBase? m_Item;
    public float m_Duration = 1;
    public double m_StartTime;

    Vector3 start;

    protected bool IsCoin => m_Counter.m_Model?.m_ModelName == Model.Coin;
    protected float Elapsed => (float)(Clock.Time - m_StartTime);

    public override void StartAction()
    {
        base.StartAction();
        m_StartTime = Clock.Time;
        start = m_Item?.GetPos() ?? default;
    }

    /// <summary>A flight that is cut short leaves nothing hanging in the air.</summary>
    public override void EndAction()
    {
        m_Item?.Destroy();
        m_Counter.Owner.LocalScale = Vector3.One;
    }

    public override void Abort()
    {
        EndAction();
        base.Abort();
    }

    /// <summary>The goal is given anew in each frame, since the child may scroll the stage meanwhile.</summary>
    protected void FlyTowards(Vector3 goal, float seconds)
    {
        var time = Math.Min(Elapsed, seconds);
        var (across, up) = (BackEaseIn(time, 0, 1, seconds), QuadEaseOut(time, 0, 1, seconds));
        m_Item?.SetPos(start + (goal - start) * new Vector3(across, up, up));
    }
}

/// <summary>A gathered item flies into its counter, which hops.</summary>
public sealed class ActionGoToCounter : ActionCounterFlight
{
    const float BlinkSeconds = 2;

    static readonly SoundThrottle m_SoundToCounter = new(0.2f), m_SoundToCounterEnter = new(0.2f);

    readonly bool m_ApplyCount;
    readonly int m_Count;

    /// <summary>With <paramref name="applyCount"/>, so many units are gathered when it arrives.</summary>
    public ActionGoToCounter(ItemBase item, BkCounter counter, bool applyCount, int count) : base(counter) =>
        (m_Item, m_ApplyCount, m_Count) = (item, applyCount, count);

    public override void StartAction()
    {
        base.StartAction();
        m_SoundToCounter.Play(IsCoin ? Sounds.CoinToCounter : Sounds.MoveToCounter3, IsCoin ? 0.8f : 0.3f);
    }

    public override bool Update_LL()
    {
        if (m_Item?.isAlive() != true)
            return false;
        var half = m_Duration / 2;
        FlyTowards(m_Counter.Owner.Position, half);
        if (Elapsed >= half)
        {
            m_Item.Destroy();
            m_Counter.StartBlinking(BlinkSeconds);
            m_Counter.StartBouncing(half);
            if (m_ApplyCount)
                m_Counter.AddNbUnknown(m_Count, 0);
        }
        return Elapsed < m_Duration;
    }

    public override void EndAction()
    {
        base.EndAction();
        m_SoundToCounterEnter.Play(Sounds.MoveToCounterEnter, 0.2f);
    }
}

/// <summary>One item flies out of its counter to whoever is paid.</summary>
public sealed class ActionComeFromCounter(SceneObject destination, Model model) : ActionCounterFlight(BkCounterMgr.Of(model))
{
    static readonly SoundThrottle m_SoundToBubble = new(0.2f), m_SoundToBubbleEnter = new(0.1f);

    public readonly SceneObject m_GODestination = destination;
    public readonly ModelBase m_Model = ModelBank.GetModel(model);

    public override void StartAction()
    {
        if (IsCoin)
            SoundMgr.PlaySoundOnCam(Sounds.CoinToCounter, 0.8f);
        else
            m_SoundToBubble.Play(Sounds.MoveToCounter1, 0.3f);
        if (m_GODestination.IsAlive)
        {
            m_Item = m_Model.CreateItem(m_GODestination, m_GODestination.ToLocal(m_Counter.Owner.Position), 0, ItemBase.ModelType.Positiv);
            m_Item.Owner.SetHittable(false); // it is spent: a tap must not gather it again
        }
        m_Duration = Chance.Between(0.5f, 1);
        m_Counter.StartBouncing(m_Duration / 2);
        base.StartAction();
    }

    public override bool Update_LL()
    {
        if (m_Item?.isAlive() != true)
            return false;
        FlyTowards(m_GODestination.Position, m_Duration);
        if (Elapsed < m_Duration)
            return true;
        m_Item.Destroy();
        return false;
    }

    public override void EndAction()
    {
        base.EndAction();
        m_SoundToBubbleEnter.Play(Sounds.MoveToBubbleEnter, 0.2f);
    }
}
