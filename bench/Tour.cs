using Quillfen.Tallyvale.Core;
using Quillfen.Tallyvale.Core.Animation;
using static Quillfen.Tallyvale.Core.ScTreasure;
using static Quillfen.Tallyvale.Core.ScTreasure.StageChoice;

namespace Quillfen.Tallyvale.Benchmark;

/// <summary>Goes through a world in which everything is built: twice to every place, each time by way of the map.</summary>
sealed class Tour : Component
{
    /// <summary>At most: it ends the game when it is back in the forest.</summary>
    public const int Seconds = 300;

    const float Stay = 1;

    static readonly StageChoice[] places = [StageChoice.Diamond, Stone, Market, Fish, Market2, Gold, Market3, Market4, Market5, Apple];

    readonly Queue<StageChoice> ahead = new(places.Concat(places).SelectMany(static place => new[] { Map, place }));
    float stayed;

    /// <summary>Always true: the scene is playable from here on.</summary>
    public static bool Start()
    {
        FourHouses.Furnish();
        WideWorld.Open(level: 5, achieved: 0);
        foreach (var shop in MarketShopManager.Instance.shops)
            shop.Open();
        foreach (var fisherman in FishStage.Inst!.generatorManager!.m_LGenerator)
            fisherman.Open();
        Inst!.Owner.Add(new Tour());
        return true;
    }

    /// <summary>Up to the clouds' first step, before which memory is given back.</summary>
    public static bool IsCovered() => Transition.Inst is { m_State: Transition.State.EndTransition, m_TransNuage: < 0.05f };

    protected override void OnFrame()
    {
        stayed = Transition.IsPlayingCloudsTransition ? 0 : stayed + Clock.Delta;
        if (stayed < Stay)
            return;
        if (ahead.TryDequeue(out var next))
            Transition.GoTo(next);
        else
            World.Application.Quit();
    }

    protected override void OnDestroyed()
    {
        if (ahead.Count > 0)
            Log.Error($"The tour was cut short, {ahead.Count} stops before its end.");
    }
}
