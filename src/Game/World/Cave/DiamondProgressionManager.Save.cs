namespace Quillfen.Tallyvale;

public sealed partial class DiamondProgressionManager
{
    /// <summary>How far the child is with the next diamond. Saved as its number: a new state goes to the end, and none may leave its place.</summary>
    public enum State { None, WaitForDeal, DealAgreed, DealAcknowledged }

    /// <summary>What is remembered of the diamonds.</summary>
    public class Save : PersistantData_Base
    {
        [Within(0, 5)] public int level;

        /// <summary>Diamonds of this level that the child has got.</summary>
        [Within(0, 6)] public int achieved;

        public bool aubergineDiamond;
        public State state;
        public bool gameFinished;
    }
}
