using Quillfen.Tallyvale.Utilities;

namespace Quillfen.Tallyvale;

/// <summary>Shows how much of one resource the child owns.</summary>
public sealed partial class BkCounter : Touchable
{
    public readonly Logic m_Logic = new();
    public bool m_IsVisible;

    public int GetNb() => m_Logic.m_Nb;
    public int GetTotalUnknown() => m_Logic.m_TotalUnknown;
}
