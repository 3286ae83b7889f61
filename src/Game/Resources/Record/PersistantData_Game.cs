namespace Quillfen.Tallyvale;

/// <summary>What is known of a player whatever stage the game is in.</summary>
public abstract class PersistantData_Game : PersistantData_Base
{
    /// <summary>Play time of the profile in seconds.</summary>
    [Within(0, 1e10)]
    public float m_PlayerTotalTime;

    /// <summary>These two tell which profile a save of the first releases belongs to.</summary>
    public bool m_SlotIsOpen;
    public string m_PlayerName = "";
}
