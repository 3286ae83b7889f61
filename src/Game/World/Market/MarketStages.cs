namespace Quillfen.Tallyvale;

/// <summary>A market: a row of shops whose dealers trade resources.</summary>
public partial class MarketStage : Stage;

public sealed class Market2Stage : MarketStage;
public sealed class Market3Stage : MarketStage;
public sealed class Market4Stage : MarketStage;
public sealed class Market5Stage : MarketStage;
