/*
 * Holds the forest's state as one record, and lists the logic of its trees and two helpers
 * together, trees first, in a list built anew at each read.
 */
namespace Quillfen.Tallyvale;

public partial class AppleStage
{
    /// <summary>What the forest remembers: its trees and its tools.</summary>
    public class Logic : PersistantData_Scene, ILogicContainer
    {
        public PersistantData_TsGeneratorMgr m_DataGeneratorMgr = new();
        public PersistantData_ApToolMgr m_DataApToolMgr = new();
        public bool firstTime = true;

        public IEnumerable<GeneratorBase.Logic> Logics =>
            [.. m_DataGeneratorMgr.m_LDataGenerator, m_DataApToolMgr.m_DataAccountant, m_DataApToolMgr.m_DataPacker];
    }
}
