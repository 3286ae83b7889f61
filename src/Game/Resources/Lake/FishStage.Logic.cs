namespace Quillfen.Tallyvale;

public partial class FishStage
{
    /// <summary>What the water remembers: its fishermen.</summary>
    public class Logic : PersistantData_Scene, ILogicContainer
    {
        public PersistantData_TsGeneratorMgr m_DataGeneratorMgr = new();

        public IEnumerable<GeneratorBase.Logic> Logics => m_DataGeneratorMgr.m_LDataGenerator;
    }
}
