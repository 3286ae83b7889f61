using Quillfen.Tallyvale.Core;
using Quillfen.Tallyvale.Sound;
using Quillfen.Tallyvale.Utilities;

namespace Quillfen.Tallyvale;

/// <summary>Short cuts for testers: a long press on the cave's guide fills the constellation, one on the map's cave fills every counter.</summary>
public sealed class HackManager : Component
{
    /// <summary>Seconds that a press must last.</summary>
    public float hackActivationTime = 3;

    public int hackFreeResourceAmount = 2000;

    /// <summary>Set from a debugger: happens once.</summary>
    public bool hackResources, hackConstellation;

    float elapsed;
    MapStage? mapStage;
    DiamondStage? diamondStage;
    bool aubergineTouch, ceilingTouch, initialized;

    protected override void OnFrame()
    {
        if (ScTreasure.Inst is not { IsModeEditorOrVexo: true })
            aubergineTouch = ceilingTouch = false;
        if (!initialized && diamondStage != null && mapStage?.GetSubStage(ScTreasure.StageChoice.Diamond) is MapDiamondSubStage mountain)
        {
            Watch(diamondStage.aubergine.Owner, held => aubergineTouch = held);
            Watch(mountain.Ceiling, held => ceilingTouch = held);
            initialized = true;
        }
        if (HasLasted(ref aubergineTouch) || hackConstellation)
            FreeConstellation();
        if (HasLasted(ref ceilingTouch) || hackResources)
            FreeResources();
    }

    public void SetMapStage(MapStage? stage) => mapStage = stage;

    public void SetDiamondStage(DiamondStage? stage) => diamondStage = stage;

    void Watch(SceneObject thing, Action<bool> hold)
    {
        var touch = thing.Get<Touchable>()!;
        touch.OnTouchDownEvent += _ =>
        {
            elapsed = 0;
            hold(true);
        };
        touch.OnTouchUpEvent += _ => hold(false);
        touch.OnTouchCanceledEvent += _ => hold(false);
    }

    bool HasLasted(ref bool touch)
    {
        if (!touch)
            return false;
        elapsed += Clock.Delta;
        if (elapsed <= hackActivationTime)
            return false;
        (elapsed, touch) = (0, false);
        return true;
    }

    // The level itself rises with the next diamond that is bought.
    void FreeConstellation()
    {
        hackConstellation = false;
        diamondStage?.GetConstellation()?.AchieveConstellation();
        Conclude();
    }

    void FreeResources()
    {
        hackResources = false;
        foreach (var model in Enum.GetValues<Model>())
            BkCounterMgr.Inst?.GetCounter(model)?.AddNb(hackFreeResourceAmount);
        Conclude();
    }

    static void Conclude()
    {
        SoundMgr.PlaySoundOnCam(Sounds.MenuAppear, 0.4f);
        ScTreasure.Inst?.Save(false);
    }
}
