using Newtonsoft.Json;

namespace Quillfen.Tallyvale;

public enum HouseControllerState
{
    None, Teasing, WaitForBuyingHouse, BuildingHouse, WaitForOpeningHouse, Chill, WaitForBuyingGift, BuildingGift, WaitForOpeningGift, OpeningGift,
}

public sealed partial class HouseProgressionManager
{
    /// <summary>What is remembered of the houses.</summary>
    public class Save : PersistantData_Base
    {
        public List<HouseSave> houseSaves = [];

        public HouseSave? GetHouseSave(string name) => houseSaves.Find(house => house.name == name);
    }

    /// <summary>What is remembered of one house.</summary>
    public sealed class HouseSave : PersistantData_Base
    {
        // Always 0: older releases expect them in the file.
        public HouseControllerState stateOld;
        public int elementIndexOld, candiesOld;

        public string? name;
        public HouseControllerState state = HouseControllerState.Teasing;

        /// <summary>Index of the gift on offer.</summary>
        public int elementIndex;

        /// <summary>Time spent in the state, in ticks.</summary>
        public long ticks;

        /// <summary>Candies of the last gift that still lie outside.</summary>
        public int candies;

        [JsonProperty] bool initialized;

        /// <summary>Whether the house has taken this entry over.</summary>
        [JsonIgnore] public bool Initialized { get => initialized; set => initialized = value; }
    }
}
