namespace Quillfen.Tallyvale;

/// <summary>The water where fishermen wait for a bite.</summary>
public sealed partial class FishStage : Stage
{
    public static FishStage? Inst;
}
