using Quillfen.Tallyvale;

public partial class TutoBase
{
    /// <summary>What a hint remembers.</summary>
    public class Logic : PersistantData_Base
    {
        public bool m_IsUnderstood;
    }
}
