namespace Quillfen.Tallyvale;

public partial class MarketStage
{
    /// <summary>What a market remembers: its shops.</summary>
    public class Logic : PersistantData_Scene, ILogicContainer
    {
        public PersistantData_TsGeneratorMgr m_DataGeneratorMgr = new();

        public IEnumerable<GeneratorBase.Logic> Logics => m_DataGeneratorMgr.m_LDataGenerator;
    }
}
