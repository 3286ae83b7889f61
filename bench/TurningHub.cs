namespace Quillfen.Tallyvale.Benchmark;

/// <summary>Keeps the wheel of the apps hub turning from end to end.</summary>
sealed class TurningHub(ScrollArea carousel) : Component
{
    const float SecondsEachWay = 4;

    /// <summary>Always true: the scene is playable from here on.</summary>
    public static bool Start()
    {
        var carousel = World.Current.Scenes.Find<ScrollArea>()!;
        carousel.Owner.Add(new TurningHub(carousel));
        return true;
    }

    protected override void OnFrame() => carousel.Share = 1 - Math.Abs(Clock.Time / SecondsEachWay % 2 - 1);
}
