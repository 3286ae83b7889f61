using static Quillfen.Tallyvale.Core.ScTreasure;
using static Quillfen.Tallyvale.MapProgressionManager.MapProgressionLevel;
using static Quillfen.Tallyvale.MapSubStage;
using static Quillfen.Tallyvale.MarketDeal;

namespace Quillfen.Tallyvale;

/// <summary>Opens areas and shops of the map as the child gets on. It lies on the map, and rests while that is hidden.</summary>
public sealed class MapProgressionManager : Component
{
    /// <summary>What one level adds to those before it.</summary>
    public sealed record MapProgressionLevel(StageChoice[] Stages, Dealer[] Shops, MiscElement[] MiscElements)
    {
        public enum MiscElement { None, Bees }
    }

    /// <summary>Seconds for which a gate shines before it goes.</summary>
    const float ShineSeconds = 3.5f;

    static readonly MapProgressionLevel[] progressionLevels =
    [
        new([StageChoice.Diamond, StageChoice.Apple], [], []),
        new([StageChoice.Stone], [Dealer.Apple], []),
        new([StageChoice.Fish], [Dealer.Fish], [MiscElement.Bees]),
        new([StageChoice.Bee], [Dealer.Food, Dealer.Alea], []),
        new([StageChoice.Gold], [Dealer.Gold], []),
        new([StageChoice.Casino], [Dealer.Bees, Dealer.Casino], []),
    ];

    public MapStage? mapStage;
    public int level;

    /// <summary>Whether a level that was only written, not told, opens its gates with a show.</summary>
    public bool animationsEnabled;

    readonly Dictionary<StageChoice, bool> stageUnblockMap = [];
    readonly Dictionary<Dealer, bool> shopUnblockMap = [];

    /// <summary>The areas whose gates shine or are just going.</summary>
    readonly List<MapSubStage> opening = [];

    int levelOld = -1;

    public int Level => level;
    public int animatingCount => opening.Count;
    public bool IsAnimating => animatingCount > 0;

    protected override void OnFrame()
    {
        if (mapStage != null && level != levelOld)
            UpdateLevel(level, animationsEnabled);
    }

    // Nobody may wait for an opening that the child has walked out of.
    protected override void OnDisabled()
    {
        StopRoutines();
        foreach (var area in opening)
            if (area.Owner.IsAlive)
                area.UpdateState(MapSubStageState.Open, animate: false);
        opening.Clear();
    }

    public void SetMapStage(MapStage? mapStage) => this.mapStage = mapStage;

    public static MapProgressionLevel? GetMapProgressionLevel(int level) => progressionLevels.ElementAtOrDefault(level);
    public MapProgressionLevel? GetCurrentMapProgressionLevel() => GetMapProgressionLevel(level);

    public bool GetUnblocked(StageChoice stage) => stageUnblockMap.GetValueOrDefault(stage);
    public bool GetUnblocked(Dealer dealer) => shopUnblockMap.GetValueOrDefault(dealer);
    public void SetUnblocked(StageChoice stage, bool unblocked) => stageUnblockMap[stage] = unblocked;
    public void SetUnblocked(Dealer dealer, bool unblocked) => shopUnblockMap[dealer] = unblocked;

    /// <summary>Opens what a level brings with a show, and ends when that is over.</summary>
    public IEnumerator<Wait?> UpdateLevel(int level)
    {
        UpdateLevel(level, animate: true);
        while (IsAnimating)
            yield return null;
    }

    /// <summary>Opens everything up to this level, and closes everything beyond it.</summary>
    public void UpdateLevel(int level, bool animate)
    {
        this.level = levelOld = Math.Min(level, progressionLevels.Length - 1);
        foreach (var (index, row) in progressionLevels.Index())
        {
            var isOpen = index <= level;
            foreach (var stage in row.Stages)
                UpdateArea(stage, isOpen, animate && Owner.IsActiveInScene);
            foreach (var dealer in row.Shops)
                UpdateShop(dealer, isOpen);
            if (row.MiscElements.Contains(MiscElement.Bees))
                Inst?.BeeSwarmManager?.logicEnabled = isOpen;
        }
    }

    public IEnumerator<Wait?> OpenMapSubStage(float delay, MapSubStage subStage)
    {
        opening.Add(subStage);
        yield return Wait.Seconds(delay);
        yield return Wait.For(subStage.UpdateState(MapSubStageState.Open));
        opening.Remove(subStage);
    }

    void UpdateArea(StageChoice stage, bool isOpen, bool animate)
    {
        if (GetUnblocked(stage) == isOpen)
            return;
        SetUnblocked(stage, isOpen);
        if (mapStage?.GetSubStage(stage) is not { } area)
        {
            Log.Warning($"SubStage '{stage} does not exist");
            return;
        }

        area.animationsEnabled = isOpen && animate && area.Gate != null;
        if (area.animationsEnabled)
        {
            area.UpdateState(MapSubStageState.Closed, animate: false);
            area.Gate!.State = MapGate.GateState.Shine;
            Run(OpenMapSubStage(ShineSeconds, area));
        }
        else
            area.UpdateState(isOpen ? MapSubStageState.Open : MapSubStageState.Closed, animate: false);
    }

    void UpdateShop(Dealer dealer, bool isOpen)
    {
        if (GetUnblocked(dealer) == isOpen)
            return;
        SetUnblocked(dealer, isOpen);
        mapStage?.GetShop(dealer)?.UpdateState(isOpen ? MapShop.ShopState.Open : MapShop.ShopState.Closed);
    }
}
