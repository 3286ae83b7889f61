namespace Quillfen.Tallyvale;

/// <summary>The gold mine, which goes down for ever.</summary>
public sealed partial class GoldStage : Stage;
