/*
 * Gives the lake's record its list of fishermen, and mends those whom a record holds in the middle
 * of being built.
 */
namespace Quillfen.Tallyvale;

public partial class FishStage
{
    /// <summary>What the water remembers: its fishermen.</summary>
    public class Logic : PersistantData_Scene, ILogicContainer
    {
        public PersistantData_TsGeneratorMgr m_DataGeneratorMgr = new();

        public IEnumerable<GeneratorBase.Logic> Logics => m_DataGeneratorMgr.m_LDataGenerator;

        /// <summary>
        /// Whoever is still Constructing is reported and set to Opened; the others keep their
        /// state. The filter is lazy, but it has already let the fisherman through when his state
        /// changes, and the list itself is not altered.
        /// </summary>
        public override void Check(RecordCheck check)
        {
            foreach (var fisherman in Logics.Where(static one => one.m_State == GeneratorBase.State.Constructing))
            {
                check.Doubt("has a fisherman who is being built, and would never be finished");
                fisherman.m_State = GeneratorBase.State.Opened;
            }
        }
    }
}
