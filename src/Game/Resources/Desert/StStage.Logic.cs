namespace Quillfen.Tallyvale;

public partial class StStage
{
    /// <summary>What the desert remembers: how far the child has come, and what lies on the way.</summary>
    public class Logic : PersistantData_Scene, ILogicContainer
    {
        /// <summary>Index of the stretch that the child is in.</summary>
        [Within(0, 100_000)]
        public int m_CurrentMiniScene;

        public PersistantData_StToolMgr m_DataStToolMgr = new();
        public List<PersistantData_StMiniScene> m_DataMiniScenes = [];

        public IEnumerable<GeneratorBase.Logic> Logics => [m_DataStToolMgr.m_DataPacker, m_DataStToolMgr.m_DataAccountant];
    }
}
