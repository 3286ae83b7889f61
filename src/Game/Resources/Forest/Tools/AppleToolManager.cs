using Quillfen.Tallyvale.Utilities;
using static Quillfen.Tallyvale.GeneratorBase;

namespace Quillfen.Tallyvale;

/// <summary>Knows the two helpers of the forest, gives them time, and offers each when the child has come far enough.</summary>
public sealed class AppleToolManager
{
    public const int m_NbTreeBeforeAccountant = 6;

    /// <summary>Each constellation has one diamond less than the one before; the packer comes with that of this size.</summary>
    const int PackerConstellation = 4;

    public static AppleToolManager? Inst;

    public ApplePacker? m_Packer;
    public AppleAccountant? m_Accountant;

    public bool PackerIsOpen() => m_Packer is { m_Logic.m_State: State.Opened };

    public void InitializePointer()
    {
        if (m_Packer != null)
            return;
        if (World.Current.Scenes.FindObject("AppleStage/Forest") is not { } forest)
        {
            BugFix.ReportOnce("ApToolMgrException", "The game object forest is not yet accessible...");
            return;
        }
        m_Packer = forest.GetBelow<ApplePacker>(includeInactive: true);
        m_Accountant = forest.GetBelow<AppleAccountant>(includeInactive: true);
    }

    public void LogicUpdate(TimeSpan elapsed)
    {
        InitializePointer();
        m_Packer?.LogicUpdate(elapsed);
        m_Accountant?.LogicUpdate(elapsed);
    }

    public void ManualUpdate(GeneratorManager trees)
    {
        InitializePointer();
        if (m_Packer is { m_Logic.m_State: State.Closed } && ScTreasure.Inst?.GetStage<DiamondStage>()?.constellation?.diamonds.Count <= PackerConstellation)
            m_Packer.Offer();
        if (m_Accountant is { m_Logic.m_State: State.Closed } && trees.GetNbGeneratorInState(State.Opened) >= m_NbTreeBeforeAccountant)
            m_Accountant.Offer();
    }
}
