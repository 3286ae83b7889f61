namespace Quillfen.Tallyvale.Benchmark;

/// <summary>The basket over the forest with 60 items on its board, and a mouse that never rests: it carries items, or writes on a chest.</summary>
sealed class BusyBasket(BkTray field) : Component
{
    const float StrokeSeconds = 1.5f, RoundSeconds = 2.5f;

    /// <summary>Always true: the scene is playable from here on.</summary>
    public static bool Open(BkBasket.VisuMode mode)
    {
        var (basket, apples) = (BkBasket.Inst!, BkCounterMgr.Of(Model.Apple));
        apples.SetNb(999);
        apples.AddNbUnknown(33, 0);
        basket.OpenForAddition(mode, BkBasket.GuideMode.FullyGuided, null);
        basket.Owner.Add(new BusyBasket(basket.GetLevel().m_TrayMgr[0, mode == BkBasket.VisuMode.ShowElt ? 1 : 2]));
        return true;
    }

    protected override void OnFixedStep()
    {
        var time = (float)(Clock.Time % RoundSeconds);
        var (y, x) = MathF.SinCos(MathF.Tau * time / StrokeSeconds);
        World.Input.MoveMouse(Camera.Main.WorldToScreen(field.trayObject.Position + new Vector3(0.6f * x, y, 0)));
        if (time < StrokeSeconds)
            World.Input.PressMouse();
        else
            World.Input.ReleaseMouse();
    }
}
