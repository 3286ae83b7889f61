namespace Quillfen.AccountServices.Utilities;

/// <summary>Writes two made-up failures into the log, to try out the reporting of real ones. Nothing in the game uses this file.</summary>
public sealed class ExceptionThrower : Component
{
    public void ThrowExceptions()
    {
        Log.Error(new InvalidOperationException("Test throw Exception").ToString());
        Run(ThrowLater());
    }

    static IEnumerator<Wait?> ThrowLater()
    {
        yield return null;
        Log.Error(new InvalidOperationException("Test throw Coroutine Exception").ToString());
        yield return null;
    }
}

/// <summary>Sets the thrower off after many quick taps on a control.</summary>
public sealed class ExceptionThrowerController(ExceptionThrower thrower, Control area) : Component
{
    public float tapTimeThreshold = 0.2f;
    public int tapCountThreshold = 10;

    int taps;
    double lastTap;

    protected override void OnStarted() => area.PointerDown.Subscribe(this, _ => OnTap());

    void OnTap()
    {
        taps = Clock.Time - lastTap < tapTimeThreshold ? taps + 1 : 1;
        lastTap = Clock.Time;
        if (taps < tapCountThreshold)
            return;
        taps = 0;
        thrower.ThrowExceptions();
    }
}
