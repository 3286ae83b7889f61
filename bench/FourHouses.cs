namespace Quillfen.Tallyvale.Benchmark;

/// <summary>The grown forest with all four houses furnished and candies before each. The view goes along them and back, and each opens as it comes.</summary>
sealed class FourHouses : Component
{
    const float FirstView = 20, LastView = 41.2f, RoundSeconds = 14;

    float time;

    /// <summary>Always true: the scene is playable from here on.</summary>
    public static bool Build()
    {
        Furnish();
        HouseProgressionManager.Inst!.Owner.Add(new FourHouses());
        return true;
    }

    public static void Furnish()
    {
        GrownForest.Grow();
        var houses = HouseProgressionManager.Inst!;
        foreach (var controller in houses.controllers)
        {
            controller.Resume(HouseControllerState.Chill, houses.GetHouseProgression(controller.House.HouseNameEnum)!.elementDeals.Count, default);
            controller.GenerateCandies(20);
        }
    }

    protected override void OnFrame()
    {
        time += Clock.Delta;
        Core.Stage.Focus(new(float.Lerp(FirstView, LastView, (1 - MathF.Cos(MathF.Tau * time / RoundSeconds)) / 2), 0, -20));
        foreach (var house in HouseProgressionManager.Inst!.houses)
            if (house.Visible)
                house.HouseState = HouseState.Open;
    }
}
