using Vexo.Persistence;

namespace Quillfen.Tallyvale;

/// <summary>A part of the game record: what one object of the game keeps between runs.</summary>
public abstract class PersistantData_Base : ICheckedRecord
{
    public int m_DataVersion;

    /// <summary>Brings a record of an older version up to date.</summary>
    public virtual void UpgradeData() { }

    /// <inheritdoc/>
    public virtual void Check(RecordCheck check) { }

    /// <summary>Copies a live object's state into this record.</summary>
    public virtual void ExportObjToData(object source) { }
}
