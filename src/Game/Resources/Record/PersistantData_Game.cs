namespace Quillfen.Tallyvale.Core;

/// <summary>What every game of a profile has: its play time, and the slot that it once lay in.</summary>
public abstract class PersistantData_Game : PersistantData_Base
{
    /// <summary>In seconds.</summary>
    public float m_PlayerTotalTime;

    public bool m_SlotIsOpen;
    public string m_PlayerName = "";
}
