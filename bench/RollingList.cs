namespace Quillfen.Tallyvale.Benchmark;

/// <summary>Keeps the list of a screen on the move: the gallery's 200 rows go by at ten a second.</summary>
sealed class RollingList(ScrollArea list) : Component
{
    const float SecondsEachWay = 20;

    /// <summary>Always true: the scene is playable from here on.</summary>
    public static bool Start()
    {
        var list = World.Current.Scenes.Find<ScrollArea>()!;
        list.Owner.Add(new RollingList(list));
        return true;
    }

    protected override void OnFrame() => list.Share = 1 - Math.Abs(Clock.Time / SecondsEachWay % 2 - 1);
}
