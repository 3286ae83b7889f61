namespace Quillfen.Tallyvale;

/// <summary>Offers each helper of the forest when the child has come far enough.</summary>
public sealed class AppleToolManager() : ToolManager("AppleStage/Forest", "ApToolMgrException", "The game object forest is not yet accessible...")
{
    public const int m_NbTreeBeforeAccountant = 6;

    public static AppleToolManager? Inst;

    public void ManualUpdate(GeneratorManager trees)
    {
        InitializePointer();
        if (HasEarnedTools)
            Offer(m_Packer);
        if (trees.GetNbGeneratorInState(GeneratorBase.State.Opened) >= m_NbTreeBeforeAccountant)
            Offer(m_Accountant);
    }
}
