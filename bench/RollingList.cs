namespace Quillfen.Tallyvale.Benchmark;

/// <summary>Keeps the list of a screen on the move, from end to end.</summary>
sealed class RollingList(ScrollArea list, float secondsEachWay) : Component
{
    /// <summary>Always true: the scene is playable from here on.</summary>
    public static bool Start(float secondsEachWay)
    {
        var list = World.Current.Scenes.Find<ScrollArea>()!;
        list.Owner.Add(new RollingList(list, secondsEachWay));
        return true;
    }

    protected override void OnFrame() => list.Share = 1 - Math.Abs((float)(Clock.Time / secondsEachWay % 2) - 1);
}
