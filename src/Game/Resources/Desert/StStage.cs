namespace Quillfen.Tallyvale;

/// <summary>The desert where rocks are broken into stones.</summary>
public sealed partial class StStage : Stage
{
    public static StStage? Inst;
}
