namespace Quillfen.Tallyvale;

public partial class GeneratorManager
{
    /// <summary>What a stage remembers of its producers.</summary>
    public class Logic : PersistantData_Base
    {
        public List<PersistantData_TsGeneratorBase> m_LDataGenerator = [];
    }
}
