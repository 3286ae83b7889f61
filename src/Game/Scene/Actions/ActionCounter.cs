namespace Quillfen.Tallyvale.Actions;

/// <summary>Changes a shared number in a single step: how actions side by side count what they have done. Nothing in the game uses this class.</summary>
public sealed class ActionCounter : ActionBase
{
    public bool m_DoRelative = true;
    public bool m_DoIncrease = true;
    public int m_ValueToSet;
    public Counter m_Counter;

    /// <summary>Adds one, or takes one away.</summary>
    public ActionCounter(bool doIncrease, Counter counter) => (m_DoIncrease, m_Counter) = (doIncrease, counter);

    /// <summary>Sets the number to a value.</summary>
    public ActionCounter(int valueToSet, Counter counter) => (m_DoRelative, m_ValueToSet, m_Counter) = (false, valueToSet, counter);

    public override bool Update_LL()
    {
        if (m_DoRelative)
            m_Counter.m_Value += m_DoIncrease ? 1 : -1;
        else
            m_Counter.m_Value = m_ValueToSet;
        return false;
    }

    public sealed class Counter
    {
        public int m_Value;
    }
}
