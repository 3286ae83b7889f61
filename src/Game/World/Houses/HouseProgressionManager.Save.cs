namespace Quillfen.Tallyvale;

/// <summary>How far a house is. Saved as its number: a new state goes to the end, and none may leave its place.</summary>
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

        public override void Check(RecordCheck check)
        {
            if (houseSaves.RemoveAll(static house => house.Definition == null) > 0)
                check.Doubt("has a house that does not exist");
            if (houseSaves.DistinctBy(static house => house.name).ToList() is var single && single.Count < houseSaves.Count)
            {
                check.Doubt("has a house twice");
                houseSaves = single;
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

        [Within((int)HouseControllerState.Teasing, (int)HouseControllerState.OpeningGift)]
        public HouseControllerState state = HouseControllerState.Teasing;

        /// <summary>Index of the gift on offer.</summary>
        public int elementIndex;

        /// <summary>Time spent in the state, in ticks.</summary>
        public long ticks;

        /// <summary>Candies that still lie outside: at most those of all its gifts.</summary>
        [Within(0, 300)]
        public int candies;

        bool initialized;

        /// <summary>Whether the house has taken this entry over.</summary>
        public bool Initialized { get => initialized; set => initialized = value; }

        /// <summary>The prices of the house of this name.</summary>
        internal HouseProgression? Definition => houseProgressionDefinitions.FirstOrDefault(house => house.houseName.ToString() == name);

        public override void Check(RecordCheck check)
        {
            var isAboutNextGift = state is >= HouseControllerState.WaitForBuyingGift and <= HouseControllerState.WaitForOpeningGift;
            if (Definition?.elementDeals.Count is not { } gifts || elementIndex + (isAboutNextGift ? 1 : 0) <= gifts)
                return;
            check.Doubt("has more gifts than there are");
            (elementIndex, state) = (gifts, isAboutNextGift ? HouseControllerState.Chill : state);
        }

        /// <summary>The house goes on from here, and its candies lie outside again.</summary>
        public void Load(HouseController controller)
        {
            controller.Resume(state, elementIndex, new(ticks));
            controller.GenerateCandies(candies);
            (candies, initialized) = (0, true);
        }

        public void SetValues(HouseControllerState state, int elementIndex, long ticks, int candies) =>
            (this.state, this.elementIndex, this.ticks, this.candies) = (state, elementIndex, ticks, candies);
    }
}
