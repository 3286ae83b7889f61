namespace Quillfen.Tallyvale;

/// <summary>Shows how much of one resource the child owns.</summary>
public sealed partial class BkCounter : Component
{
    public readonly Logic m_Logic = new();
    public bool m_IsVisible;

    public int GetNb() => m_Logic.m_Nb;
    public int GetTotalUnknown() => m_Logic.m_TotalUnknown;
}
