using Quillfen.Tallyvale.Core;
using Quillfen.Tallyvale.Core.Parallax;
using static Quillfen.Tallyvale.GeneratorBase;

namespace Quillfen.Tallyvale;

/// <summary>Leads a newcomer back to its only producer: once that is dragged out of sight, nothing else tells where it is.</summary>
public sealed class WayBack : Component
{
    /// <summary>Seconds without a touch after which a child is lost.</summary>
    const float Patience = 6;

    /// <summary>How strongly the landscape is pulled when the way is long. Its own friction keeps the camera to half as many units per second.</summary>
    const float Pull = 6;

    /// <summary>Of a producer: nearer to the edge it is no longer in sight.</summary>
    const float Margin = 1.5f;

    /// <summary>What the landscape slides on by itself at the end.</summary>
    const float Rest = 0.1f;

    float waited;
    GeneratorManager producers = null!;
    ParallaxMgr geometry = null!;
    ParallaxBackground landscape = null!;

    /// <summary>Whoever looks at houses, its own or for sale, is not lost.</summary>
    static bool SeesHouse => HouseProgressionManager.Inst?.houses.Exists(static house =>
        house is { Visible: true, Owner.IsActiveInScene: true, HouseState: >= HouseState.WaitingForBuilding }) == true;

    bool IsChildBusy =>
        World.Input is { MousePressed: true } or { MouseHeld: true } or { Touches.Count: > 0 } or { IsPointerBlocked: true }
        || ScTreasure.Inst is not { m_GameIsStarted: true, StagePictures.IsCompleted: true }
        || BkBasket.Inst?.IsOpenOrAskedToOpen() == true;

    protected override void OnStarted() =>
        (producers, geometry, landscape) = (Owner.GetBelow<GeneratorManager>()!, Get<ParallaxMgr>()!, Owner.GetBelow<ParallaxBackground>()!);

    protected override void OnFrame()
    {
        var isLeading = waited > Patience;
        if (IsChildBusy || FindOnly() is not { } producer)
        {
            if (isLeading)
                landscape.m_Speed = default;
            waited = 0;
            return;
        }
        var (place, view) = (producer.Owner.Position, Camera.Main.Owner.Position.X);
        var way = geometry.CameraXBefore(place) - view;
        if (isLeading ? Math.Abs(way) < Rest : Math.Abs(place.X - view) < Camera.Main.HalfWidth - Margin || SeesHouse)
            waited = 0;
        else if ((waited += Clock.Delta) > Patience)
            landscape.m_Speed.X += Math.Clamp(way, -Pull, Pull) * Clock.Delta;
    }

    GeneratorBase? FindOnly()
    {
        var first = producers.m_LGenerator.Find(IsBought);
        return first == producers.m_LGenerator.FindLast(IsBought) ? first : null;
    }

    static bool IsBought(GeneratorBase producer) => producer.m_Logic.m_State is State.Constructing or State.InBox or State.Opened;
}
