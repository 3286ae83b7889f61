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

        public HouseSave? GetHouseSave(string? name) => houseSaves.Find(house => house.name == name);

        /// <summary>Takes over how far each house of another save is. A house that is only known here stays.</summary>
        public void TakeValues(Save other)
        {
            foreach (var theirs in other.houseSaves)
            {
                var ours = GetHouseSave(theirs.name);
                if (ours == null)
                    houseSaves.Add(ours = new() { name = theirs.name });
                ours.SetValues(theirs.state, theirs.elementIndex, theirs.ticks, theirs.candies);
            }
        }
    }

    /// <summary>What is remembered of one house.</summary>
    public sealed class HouseSave : PersistantData_Base
    {
        // Never written nor read, but part of every file.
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

        bool initialized;

        /// <summary>Whether the house has taken this entry over.</summary>
        public bool Initialized { get => initialized; set => initialized = value; }

        public void SetValues(HouseControllerState state, int elementIndex, long ticks, int candies) =>
            (this.state, this.elementIndex, this.ticks, this.candies) = (state, elementIndex, ticks, candies);
    }
}
