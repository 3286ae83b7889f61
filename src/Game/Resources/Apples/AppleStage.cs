namespace Quillfen.Tallyvale;

/// <summary>The apple forest, where every child begins.</summary>
public sealed partial class AppleStage : Stage
{
    public static AppleStage? Inst;
}
