using Quillfen.Tallyvale.Utilities;
using static Quillfen.Tallyvale.GeneratorBase;

namespace Quillfen.Tallyvale;

/// <summary>Knows the two helpers of a place, and gives them time.</summary>
/// <param name="home">Path of the object below which they stand.</param>
/// <param name="faultId">Under this name it complains while that object is missing.</param>
/// <param name="fault">The complaint.</param>
public abstract class ToolManager(string home, string faultId, string fault)
{
    /// <summary>Each constellation has one diamond less than the one before; tools come with that of this size.</summary>
    const int ToolConstellation = 4;

    public ApplePacker? m_Packer;
    public Accountant? m_Accountant;

    protected static bool HasEarnedTools => ScTreasure.Inst?.GetStage<DiamondStage>()?.constellation?.diamonds.Count <= ToolConstellation;

    public bool PackerIsOpen() => m_Packer is { m_Logic.m_State: State.Opened };

    public void InitializePointer()
    {
        if (m_Packer != null)
            return;
        if (World.Current.Scenes.FindObject(home) is not { } place)
        {
            BugFix.ReportOnce(faultId, fault);
            return;
        }
        m_Packer = place.GetBelow<ApplePacker>(includeInactive: true);
        m_Accountant = place.GetBelow<Accountant>(includeInactive: true);
    }

    public void LogicUpdate(TimeSpan elapsed)
    {
        InitializePointer();
        m_Packer?.LogicUpdate(elapsed);
        m_Accountant?.LogicUpdate(elapsed);
    }

    /// <summary>Puts a tool up for sale, unless that has happened before.</summary>
    protected static void Offer(GeneratorBase? tool)
    {
        if (tool is { m_Logic.m_State: State.Closed })
            tool.Offer();
    }
}
