using Quillfen.Tallyvale.Maths;

namespace Quillfen.Tallyvale.Actions;

/// <summary>Eases a value of several numbers, each by an interpolation of its own, and takes one step longer than they do.</summary>
public abstract class ActionInterpolateParts<T> : ActionTimed
{
    public T m_Result, m_StartValue, m_EndValue;
    public InterpolateFct.Equations m_InterpolType;
    public ActionParallel? m_ActP;
    public bool m_DoAction;

    protected ActionInterpolateParts(InterpolateFct.Equations interpolType, T start, T end, float duration, Fct? updateValue)
        : base(duration)
    {
        (m_InterpolType, m_EndValue, m_UpdateValue) = (interpolType, end, updateValue);
        m_Result = m_StartValue = start;
    }

    public T GetValue() => m_Result;

    /// <summary>Calls <see cref="AddPart"/> for each number of the value.</summary>
    protected abstract void AddParts();

    protected void AddPart(float start, float end, Action<float> write)
    {
        var part = new ActionInterpolate(m_InterpolType, start, end, m_Duration);
        part.m_UpdateValue = () => write(part.m_Result);
        m_ActP!.AddAction(part);
    }

    public override void StartAction()
    {
        base.StartAction();
        m_DoAction = true;
        m_ActP = new();
        AddParts();
        m_ActP.StartAction();
    }

    protected override bool IsOver => !m_DoAction;

    protected override void Change() => m_DoAction = m_ActP!.Update_LL();

    protected override void Finish() => m_Result = m_EndValue;

    /// <summary>Leaves the value where it is.</summary>
    public override void Abort()
    {
        m_ActP?.Abort();
        m_Aborted = true;
        m_Root?.Remove(this);
    }
}

public class ActionInterpolateVec(InterpolateFct.Equations interpolType, Vector2 start, Vector2 end, float duration, ActionTimed.Fct? updateValue = null)
    : ActionInterpolateParts<Vector2>(interpolType, start, end, duration, updateValue)
{
    protected override void AddParts()
    {
        AddPart(m_StartValue.X, m_EndValue.X, x => m_Result.X = x);
        AddPart(m_StartValue.Y, m_EndValue.Y, y => m_Result.Y = y);
    }
}

/// <summary>Another name for the same. Nothing in the game uses this class.</summary>
public sealed class ActionInterpolateVec2(InterpolateFct.Equations interpolType, Vector2 start, Vector2 end, float duration, ActionTimed.Fct? updateValue = null)
    : ActionInterpolateVec(interpolType, start, end, duration, updateValue);

public sealed class ActionInterpolateVec3(InterpolateFct.Equations interpolType, Vector3 start, Vector3 end, float duration, ActionTimed.Fct? updateValue = null)
    : ActionInterpolateParts<Vector3>(interpolType, start, end, duration, updateValue)
{
    protected override void AddParts()
    {
        AddPart(m_StartValue.X, m_EndValue.X, x => m_Result.X = x);
        AddPart(m_StartValue.Y, m_EndValue.Y, y => m_Result.Y = y);
        AddPart(m_StartValue.Z, m_EndValue.Z, z => m_Result.Z = z);
    }
}

/// <summary>Nothing in the game uses this class.</summary>
public sealed class ActionInterpolateColor(InterpolateFct.Equations interpolType, Colour start, Colour end, float duration, ActionTimed.Fct? updateValue = null)
    : ActionInterpolateParts<Colour>(interpolType, start, end, duration, updateValue)
{
    protected override void AddParts()
    {
        AddPart(m_StartValue.R, m_EndValue.R, r => m_Result = m_Result with { R = r });
        AddPart(m_StartValue.G, m_EndValue.G, g => m_Result = m_Result with { G = g });
        AddPart(m_StartValue.B, m_EndValue.B, b => m_Result = m_Result with { B = b });
        AddPart(m_StartValue.A, m_EndValue.A, a => m_Result = m_Result with { A = a });
    }
}
