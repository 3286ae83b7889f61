namespace Quillfen.Tallyvale.Core.Gauge;

/// <summary>Builds a progress bar under its object and lets the owner set its fill, seconds and colour.</summary>
public sealed class AutoGauge : Component
{
    /// <summary>For gauges that cannot be tapped and show no number.</summary>
    public bool IsFisher;

    public void SetPercent(float percent) => throw new NotImplementedException();
    public void SetTimer(float seconds) => throw new NotImplementedException();
    public void SetJaugeColor(Colour colour) => throw new NotImplementedException();
}
