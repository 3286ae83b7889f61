namespace Quillfen.Tallyvale;

public partial class GeneratorBase
{
    /// <summary>Saved as its number.</summary>
    public enum State { Closed, Buyable, Constructing, InBox, Opened, None }

    /// <summary>What a buyable producer remembers.</summary>
    public class Logic : PersistantData_Base
    {
        public string? m_Key;

        /// <summary>How many items an opened producer keeps ready.</summary>
        [Within(0, 200)]
        public int m_MaxItem;

        /// <summary>Its place in the order in which producers are offered.</summary>
        public int m_Order;

        [Within(0, (int)State.Opened)]
        public State m_State = State.Closed;

        /// <summary>Anything but None: the state was set from outside and is not yet shown.</summary>
        public State m_StatePrec = State.Closed;

        public int m_Cost = 2;

        [Within(0, (int)Model.MaxModel - 1)]
        public Model m_CostModelName = Model.Coin;

        /// <summary>Building time in seconds.</summary>
        [Within(0, TimeSpan.SecondsPerDay)]
        public float m_DelayConstructing = 60;

        /// <summary>Game time since the building started.</summary>
        public TimeSpan m_StateLength;

        // Apple trees: how long an apple grows in seconds, and the age in ticks and state of each apple.
        [Within(0.1, TimeSpan.SecondsPerHour)]
        public float m_AppleGrowingDelay = 3;

        public List<long> m_AppleTicks = [];

        [Within(0, (int)AppleItem.State.OnTree)]
        public List<AppleItem.State> m_AppleStates = [];

        // Of files in which rocks were still producers like these: now the desert remembers its own.
        public int m_StonesLeft;
        public int m_StoneStrokesSustained;

        /// <summary>Takes over all but the key, which the producer itself has, and the rocks of old files.</summary>
        internal void CopyFrom(Logic other)
        {
            (m_MaxItem, m_Order) = (other.m_MaxItem, other.m_Order);
            (m_State, m_StatePrec, m_StateLength) = (other.m_State, other.m_StatePrec, other.m_StateLength);
            (m_Cost, m_CostModelName, m_DelayConstructing) = (other.m_Cost, other.m_CostModelName, other.m_DelayConstructing);
            (m_AppleGrowingDelay, m_AppleTicks, m_AppleStates) = (other.m_AppleGrowingDelay, [.. other.m_AppleTicks], [.. other.m_AppleStates]);
        }
    }
}
