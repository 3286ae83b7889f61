namespace Quillfen.Tallyvale;

/// <summary>Knows the houses of the world and how far each is built. Their building goes on wherever the child is.</summary>
public sealed partial class HouseProgressionManager : Component
{
    /// <summary>For those who judge a saved game without playing it.</summary>
    public static readonly IReadOnlyList<HouseProgression> houseProgressionDefinitions = HouseProgression.Table();

    public static HouseProgressionManager? Inst;

    public List<HouseProgression> houseProgressions = HouseProgression.Table();

    /// <summary>Both in the order in which the houses registered.</summary>
    public readonly List<HouseController> controllers = [];
    public readonly List<House> houses = [];

    public readonly Dictionary<House, HouseController> houseControllerMap = [];
    public readonly Save save = new();

    /// <summary>The house before which the child stands.</summary>
    public House? Visited => houses.Find(static house => house.IsVisited);

    protected override void OnCreated() => Inst = this;

    protected override void OnFrame()
    {
        foreach (var controller in controllers)
            controller.Update();
    }

    protected override void OnLateFrame()
    {
        foreach (var controller in controllers)
            controller.LateUpdate();
    }

    protected override void OnDestroyed()
    {
        if (Inst == this)
            Inst = null;
    }

    public void RegisterHouse(House house)
    {
        var progression = GetHouseProgression(house.HouseNameEnum) ?? throw new InvalidOperationException($"{house.HouseName} has no prices.");
        var controller = new HouseController(house, progression);
        controllers.Add(controller);
        houses.Add(house);
        houseControllerMap.Add(house, controller);

        var entry = save.GetHouseSave(house.HouseName);
        if (entry == null)
            save.houseSaves.Add(new() { name = house.HouseName });
        else if (!entry.Initialized)
            entry.Load(controller);
    }

    public HouseProgression? GetHouseProgression(HouseName name) => houseProgressions.Find(progression => progression.houseName == name);

    public House? GetHouse(string? name) => houses.Find(house => house.HouseName == name);

    public HouseController? GetHouseController(HouseName name) => GetHouseController(name.ToString());

    public HouseController? GetHouseController(string? name) => GetHouse(name) is { } house ? houseControllerMap[house] : null;

    public void LogicUpdate(TimeSpan elapsed)
    {
        foreach (var controller in controllers)
            controller.UpdateTimeSpan(elapsed);
    }

    public void LoadDataToSave(Save record)
    {
        save.TakeValues(record);
        foreach (var entry in save.houseSaves)
            if (GetHouseController(entry.name) is { } controller)
                entry.Load(controller);
    }

    /// <summary>At the moment of saving, so that no candy is both in its counter and on the ground, or in neither place.</summary>
    public void UpdateSave()
    {
        foreach (var controller in controllers)
            save.GetHouseSave(controller.House.HouseName)!
                .SetValues(controller.State, controller.ElementDealIndex, controller.TimeToSave.Ticks, controller.LyingCandies.Count());
    }
}
