using static Quillfen.Tallyvale.Actions.Script;
using static Quillfen.Tallyvale.Maths.InterpolateFct;

namespace Quillfen.Tallyvale;

/// <summary>Offers the helpers of the desert, and takes them along from stretch to stretch.</summary>
public sealed class StToolMgr() : ToolManager("StStage/StoneDecor", "StToolMgrException", "The game object StStage is not yet accessible...")
{
    const int m_NbMiniLevelBeforePacker = 1;
    const float WalkSeconds = 1.6f;

    public static StToolMgr? Inst;

    public void ManualUpdate()
    {
        InitializePointer();
        // The child sees what it pays him with.
        if (m_Accountant is { m_Logic.m_State: GeneratorBase.State.Opened, m_CostModel: var price }
            && BkCounterMgr.Inst is { } counters && !counters.IsCounterVisible(price) && counters.IsCounterVisible(Model.Stone))
            counters.SetCounterVisible(price, true);
    }

    /// <summary>Brings both to a stretch, at once or before the child's eyes, and offers those that it has earned.</summary>
    public void OpenAndMoveTools(int stretch, bool walks = false)
    {
        InitializePointer();
        Bring(m_Packer, stretch, radiusFraction: -1, walks);
        Bring(m_Accountant, stretch, radiusFraction: 1, walks);
        if (stretch >= m_NbMiniLevelBeforePacker)
            Offer(m_Packer);
        if (HasEarnedTools)
            Offer(m_Accountant);
    }

    static void Bring(GeneratorBase? tool, int stretch, float radiusFraction, bool walks)
    {
        if (tool?.Owner.Parent is not { } walker)
            return;
        var before = walker.Position;
        StStage.PlaceToolnMiniScene(stretch, walker, radiusFraction);
        if (!walks || !tool.Owner.Active)
            return;
        walker.Position = before;
        tool.MActionManager.Add(Glide(walker, default, WalkSeconds, Equations.QuadEaseInOut));
    }
}
