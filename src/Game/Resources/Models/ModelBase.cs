namespace Quillfen.Tallyvale;

/// <summary>One kind of resource: its colours and the looks of its items.</summary>
public class ModelBase
{
    public Model m_ModelName;
}
