using Vexo.Persistence;

namespace Quillfen.Tallyvale;

public partial class BkCounter
{
    /// <summary>What a counter remembers of its resource.</summary>
    public class Logic : PersistantData_Base
    {
        protected const int Columns = 10;

        /// <summary>A child who owns so much gets no more: a save takes any higher number for damage.</summary>
        const int Most = WithinAttribute.MostCount;

        /// <summary>The number that the child has counted, never below 0.</summary>
        public int m_Nb;

        /// <summary>What the gathered, not yet counted items are worth together.</summary>
        public int m_TotalUnknown;

        /// <summary>How many of them wait in each column; column 0 holds the units.</summary>
        public int[] m_ANbUnknownPerColumn = new int[Columns];

        public int GetNb() => m_Nb;
        public void SetNb(int number) => m_Nb = Math.Clamp(number, 0, Most);
        public void AddNb(int number) => SetNb(m_Nb + number);
        public void Validate() => SetNb(m_Nb);

        public int GetTotalUnknown() => m_TotalUnknown;
        public int GetNbUnknownInColumn(int column) => m_ANbUnknownPerColumn[column];
        public int[] GetNbUnknownPerColumn() => m_ANbUnknownPerColumn;

        public void AddNbUnknown(int count, int column)
        {
            var worth = BkMathFunc.GetValueOfColumn(column);
            count = Math.Min(count, Math.Max(0, Most - m_Nb - m_TotalUnknown) / worth);
            m_ANbUnknownPerColumn[column] += count;
            m_TotalUnknown += count * worth;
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
