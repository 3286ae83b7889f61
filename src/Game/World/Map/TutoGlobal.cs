using Quillfen.Tallyvale.Actions;
using Quillfen.Tallyvale.Core.UI;
using Quillfen.Tallyvale.Sound;
using static Quillfen.Tallyvale.Core.ScTreasure;

namespace Quillfen.Tallyvale;

/// <summary>
/// Leads a new child from the apples to the map and to the first diamond: the way to the map appears with the sixth apple,
/// the first visit there leads into the cave, the second back to the forest, and from the third on the child is free.
/// </summary>
public sealed class TutoGlobal
{
    const int ApplesBeforeMap = 5;
    const float LookSeconds = 2, CaveFocusSeconds = 4;

    public static TutoGlobal? Inst;

    public bool m_HasClickGoToMap, m_HasWonOneCoin;

    /// <summary>How often the child has come to the map.</summary>
    public int m_MapVisitCounter;

    readonly ActionManager mActionManager = new();
    SceneObject? m_ButGoToMap;
    MapStage? m_Map;
    int m_MapVisitCounterOld;
    StageChoice m_StageOld = StageChoice.Map;
    bool started;
    Routine? mapAnimation, forceFocus;

    public TutoGlobal() => Inst = this;

    static ScTreasure Root => ScTreasure.Inst!;

    /// <summary>A child who can have its first diamond stays in the cave until it has it.</summary>
    public bool KeepsChildInCave => CaveBeforeFirstDiamond is { } cave && !IsTooPoorFor(cave.deal);

    /// <summary>The cave, while a child who has no diamond yet is in it for the first time.</summary>
    DiamondStage? CaveBeforeFirstDiamond =>
        m_MapVisitCounter == 1
        && Root is { IsModeEditorOrVexo: false, DiamondProgressionManager.level: 0, m_CurrentStage: DiamondStage { constellation.achieved: 0 } cave } ? cave : null;

    public void ManualStart()
    {
        if (ButGoToMap.Inst is { } button)
        {
            m_ButGoToMap = button.Owner;
            button.m_TouchUp = () =>
            {
                m_HasClickGoToMap = true;
                ScaleButton(1);
            };
            m_ButGoToMap.LocalScale = m_HasClickGoToMap ? Vector3.One : Vector3.Zero;
            ButGoToMap.SetVisible(m_HasClickGoToMap);
        }
        m_Map = Root.GetStage<MapStage>();
        started = true;
    }

    public void PostLoad() { }

    public void ManualUpdate()
    {
        var stage = Root.GetCurrentStage();
        if (started)
        {
            mActionManager.Update();
            if (!m_HasClickGoToMap)
                OfferButton(stage);
            m_HasWonOneCoin |= BkCounterMgr.Inst?.GetNbItem(Model.Coin) > 0;
        }
        if (stage != m_StageOld && stage == StageChoice.Map && m_MapVisitCounter < int.MaxValue)
            m_MapVisitCounter++;
        m_StageOld = stage;

        if (started && m_MapVisitCounter != m_MapVisitCounterOld
            && Root is { m_GameIsStarted: true, IsModeEditorOrVexo: false, DiamondProgressionManager: not { animating: true }, MapBubbleManager: { } bubbles }
            && m_Map != null)
        {
            mapAnimation?.Stop();
            mapAnimation = Root.Run(StageVisit(m_Map, bubbles));
            m_MapVisitCounterOld = m_MapVisitCounter;
        }
    }

    public void LateUpdate()
    {
        if (!started || CaveBeforeFirstDiamond is not { } cave)
            return;
        if (KeepsChildInCave)
            ButGoToMap.SetVisible(false);
        if (forceFocus == null && !cave.animating && cave.IsCameraInPlayableArea)
            forceFocus = Root.Run(ForceFocus(cave));
        if (forceFocus != null)
            cave.AllowDragging(false);
    }

    void OfferButton(StageChoice stage)
    {
        if (stage is not (StageChoice.Map or StageChoice.Apple))
            ScaleButton(1);
        else if (BkCounterMgr.Inst?.GetNbItem(Model.Apple) > ApplesBeforeMap)
            ScaleButton(0.8f + 0.2f * ((float)Math.Sin(6 * Math.PI * Clock.Time) + 1));
    }

    void ScaleButton(float scale) => m_ButGoToMap?.LocalScale = new(scale, scale, 1);

    IEnumerator<Wait?> StageVisit(MapStage map, MapBubbleManager bubbles)
    {
        StageChoice? onlyWay = m_MapVisitCounter switch { 1 => StageChoice.Diamond, 2 => StageChoice.Apple, _ => null };
        (bubbles.BubblesEnabled, bubbles.BubbleEnabledException) = (onlyWay == null, StageChoice.Map);
        map.NavigationEnabled = onlyWay != StageChoice.Diamond;
        if (onlyWay is not { } way)
            yield break;

        while (Root.m_CurrentStage != map)
            yield return null;
        yield return Wait.Seconds(0.5f);
        if (way == StageChoice.Diamond)
            SoundMgr.PlaySoundOnCam(Sounds.MoveDecor3, 0.1f);
        map.Glide(way, LookSeconds);
        yield return Wait.Seconds(LookSeconds);
        bubbles.BubbleEnabledException = way;
    }

    IEnumerator<Wait?> ForceFocus(DiamondStage cave)
    {
        yield return Wait.For(cave.Run(cave.FocusAnimation(CaveFocusSeconds))); // it ends with the cave: elsewhere the camera is not ours
        while (cave.Owner.IsActiveInScene && (cave.animating || cave.constellation?.achieved == 0))
            yield return null;
        cave.AllowDragging(true);
        forceFocus = null;
    }

    /// <summary>Not even with what is still to be counted, and nothing has been paid yet.</summary>
    static bool IsTooPoorFor(MarketDeal? deal) =>
        deal != null
        && Root.DiamondProgressionManager!.state is DiamondProgressionManager.State.None or DiamondProgressionManager.State.WaitForDeal
        && BkCounterMgr.Of(deal.m_ModelNameCost) is var counter && counter.GetNb() + counter.GetTotalUnknown() < deal.m_Cost;
}
