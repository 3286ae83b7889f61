using Quillfen.Tallyvale.Maths;

namespace Quillfen.Tallyvale.Actions;

/// <summary>Leads a scene object from where it is at the start of the action to an end. An object that is gone ends the action.</summary>
public abstract class ActionObject : ActionTimed
{
    public SceneObject m_Object;
    public Vector3 m_StartValue, m_EndValue;
    public InterpolateFct.Equations m_InterpolType;

    protected ActionObject(SceneObject thing, InterpolateFct.Equations interpolType, Vector3 end, float duration, Fct? updateValue)
        : base(duration) => (m_Object, m_InterpolType, m_EndValue, m_UpdateValue) = (thing, interpolType, end, updateValue);

    public SceneObject GetObject() => m_Object;

    /// <summary>What of the object changes.</summary>
    protected abstract Vector3 Value { get; set; }

    public override void StartAction()
    {
        base.StartAction();
        m_StartValue = Value;
    }

    public override bool Update_LL() => StillExists() && base.Update_LL();

    protected override void Change()
    {
        var share = InterpolateFct.Interpol(m_InterpolType, Elapsed, 0, 1, m_Duration);
        Value = m_StartValue * (1 - share) + m_EndValue * share;
    }

    protected override void Finish()
    {
        if (StillExists())
            Value = m_EndValue;
    }

    bool StillExists()
    {
        if (!m_Object.IsAlive)
            Log.Info($"{GetType().Name}: {m_Object.Name} is gone");
        return m_Object.IsAlive;
    }
}

public sealed class ActionMoveObject(SceneObject thing, InterpolateFct.Equations interpolType, Vector3 end, float duration, ActionTimed.Fct? updateValue = null)
    : ActionObject(thing, interpolType, end, duration, updateValue)
{
    public delegate void Callback(ActionMoveObject action);

    /// <summary>Moves the object within its parent. Can be chosen until the action starts.</summary>
    public bool m_AffectLocalPosition;

    public Callback? m_StartCallback;

    /// <summary>Called after every step but the last.</summary>
    public Callback? m_UpdateCallback;

    protected override Vector3 Value
    {
        get => m_AffectLocalPosition ? m_Object.LocalPosition : m_Object.Position;
        set
        {
            if (m_AffectLocalPosition)
                m_Object.LocalPosition = value;
            else
                m_Object.Position = value;
        }
    }

    public override void StartAction()
    {
        base.StartAction();
        m_StartCallback?.Invoke(this);
    }

    public override bool Update_LL()
    {
        if (!base.Update_LL())
            return false;
        m_UpdateCallback?.Invoke(this);
        return true;
    }
}

public sealed class ActionScaleObject(SceneObject thing, InterpolateFct.Equations interpolType, Vector3 end, float duration, ActionTimed.Fct? updateValue = null)
    : ActionObject(thing, interpolType, end, duration, updateValue)
{
    protected override Vector3 Value
    {
        get => m_Object.LocalScale;
        set => m_Object.LocalScale = value;
    }
}
