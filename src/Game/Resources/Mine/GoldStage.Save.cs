namespace Quillfen.Tallyvale;

/// <summary>Saved as its number.</summary>
public enum GoldSubStageState { None, Digging, WaitingForDiggingDoor, DiggingDoor, WaitingForDescend, Descending }

public partial class GoldStage
{
    /// <summary>What the mine remembers: its lowest level.</summary>
    public class Save : PersistantData_Scene
    {
        [Within(0, GoldGenerationProgression.MostRocks)]
        public int nbRocks;

        [Within(0, GoldGenerationProgression.MostGold)]
        public int nbGold;

        public int level;
        public GoldSubStageState state;

        /// <summary>Time spent in the state, in ticks.</summary>
        public float ticks;

        /// <summary>Whether the mine was set up: before that there is nothing to restore.</summary>
        public bool saved;
    }
}
