using Newtonsoft.Json;

namespace Quillfen.Tallyvale;

/// <summary>
/// The game record: everything that the game keeps of one profile. Its names stand in every saved file.
/// </summary>
public class PersistantData_Treasure : ScTreasure.Logic
{
    Dictionary<string, PersistantData_Scene> m_LDataScene = [];

    public PersistantData_BkCounterMgr m_DataBkCounterMgr = new();
    public PersistantData_TutoMgr m_DataTutoMgr = new();
    public PersistantData_DiamondManager m_DataDiamondManager = new();
    public PersistantData_HouseManager m_DataHouseManager = new();

    /// <summary>False until a game has begun with this record: trees and fishermen then start from their tables.</summary>
    public bool m_SaveHasBeenInited;

    public PersistantData_Treasure() => m_DataVersion = 1;

    [JsonIgnore] public IEnumerable<PersistantData_Scene> Stages => m_LDataScene.Values;

    public PersistantData_Scene? GetSceneData(string key) => m_LDataScene.GetValueOrDefault(key);
}
