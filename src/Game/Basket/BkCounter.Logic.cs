namespace Quillfen.Tallyvale;

public partial class BkCounter
{
    /// <summary>What a counter remembers of its resource.</summary>
    public class Logic : PersistantData_Base
    {
        /// <summary>The number that the child has counted, never below 0.</summary>
        public int m_Nb;

        /// <summary>What the gathered, not yet counted items are worth together.</summary>
        public int m_TotalUnknown;

        /// <summary>How many of them wait in each column; column 0 holds the units.</summary>
        public int[] m_ANbUnknownPerColumn = new int[10];

        protected internal void CopyFrom(Logic other)
        {
            m_Nb = Math.Max(0, other.m_Nb);
            m_TotalUnknown = other.m_TotalUnknown;
            m_ANbUnknownPerColumn = [.. other.m_ANbUnknownPerColumn];
        }
    }
}
