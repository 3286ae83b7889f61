namespace Quillfen.Tallyvale.Core;

/// <summary>Base of everything that a profile's game record holds.</summary>
public abstract class PersistantData_Base
{
    public int m_DataVersion;

    /// <summary>Brings an older record up to date.</summary>
    public virtual void UpgradeData() { }

    /// <summary>Copies the state of a live object into this record.</summary>
    public virtual void ExportObjToData(object source) { }
}
