using Quillfen.Tallyvale.Maths;

namespace Quillfen.Tallyvale.Actions;

/// <summary>Eases a number from one value to another.</summary>
public sealed class ActionInterpolate : ActionTimed
{
    public float m_Result, m_StartValue, m_EndValue;
    public InterpolateFct.Equations m_InterpolType;

    public ActionInterpolate(InterpolateFct.Equations interpolType, float start, float end, float duration, Fct? updateValue = null)
        : base(duration) => (m_InterpolType, m_StartValue, m_EndValue, m_UpdateValue) = (interpolType, start, end, updateValue);

    public float GetValue() => m_Result;

    protected override void Change() =>
        m_Result = m_StartValue + InterpolateFct.Interpol(m_InterpolType, Elapsed, 0, m_EndValue - m_StartValue, m_Duration);

    protected override void Finish() => m_Result = m_EndValue;
}

/// <summary>Leads a number from one value to another along a drawn curve.</summary>
public sealed class ActionInterpolateCurve : ActionTimed
{
    public float m_Result, m_StartValue, m_EndValue;
    public AnimationCurve m_Curve;
    public Fct? m_StartAction;

    public ActionInterpolateCurve(AnimationCurve curve, float start, float end, float duration, Fct? updateValue = null)
        : base(duration) => (m_Curve, m_StartValue, m_EndValue, m_UpdateValue) = (curve, start, end, updateValue);

    public float GetValue() => m_Result;

    public override void StartAction()
    {
        base.StartAction();
        m_StartAction?.Invoke();
    }

    protected override void Change() =>
        m_Result = m_StartValue + m_Curve.Evaluate(Elapsed / m_Duration) * (m_EndValue - m_StartValue);

    protected override void Finish() => m_Result = m_EndValue;
}
