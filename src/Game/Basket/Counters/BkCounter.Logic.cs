namespace Quillfen.Tallyvale;

public partial class BkCounter
{
    /// <summary>What a counter remembers of its resource.</summary>
    public class Logic : PersistantData_Base
    {
        protected const int Columns = 10;

        /// <summary>The number that the child has counted, never below 0.</summary>
        public int m_Nb;

        /// <summary>What the gathered, not yet counted items are worth together.</summary>
        public int m_TotalUnknown;

        /// <summary>How many of them wait in each column; column 0 holds the units.</summary>
        public int[] m_ANbUnknownPerColumn = new int[Columns];

        public int GetNb() => m_Nb;
        public void SetNb(int number) => m_Nb = Math.Max(0, number);
        public void AddNb(int number) => SetNb(m_Nb + number);
        public void Validate() => SetNb(m_Nb);

        public int GetTotalUnknown() => m_TotalUnknown;
        public int GetNbUnknownInColumn(int column) => m_ANbUnknownPerColumn[column];
        public int[] GetNbUnknownPerColumn() => m_ANbUnknownPerColumn;

        public void AddNbUnknown(int count, int column)
        {
            m_ANbUnknownPerColumn[column] += count;
            m_TotalUnknown += count * BkMathFunc.GetValueOfColumn(column);
        }

        public void ClearNbUnknown()
        {
            m_TotalUnknown = 0;
            Array.Clear(m_ANbUnknownPerColumn);
        }

        protected internal void CopyFrom(Logic other)
        {
            SetNb(other.m_Nb);
            m_TotalUnknown = other.m_TotalUnknown;
            other.m_ANbUnknownPerColumn.CopyTo(m_ANbUnknownPerColumn, 0);
        }
    }
}
