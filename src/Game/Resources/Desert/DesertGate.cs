namespace Quillfen.Tallyvale;

/// <summary>A gate that comes again every few stretches. Behind the child it shows the hollow where the tortoise lay.</summary>
/// <param name="arch">There is none before the first stretch.</param>
/// <param name="hollow">Shown once the way is free.</param>
sealed class DesertGate(SceneObject arch, SceneObject hollow) : Component
{
    protected override void OnFrame()
    {
        if (StStage.Inst is not { m_LMiniScene.Count: > 0 } desert)
            return;
        var firstStretch = desert.m_ParallaxMgr.ComputePosFromCam(default, default);
        var stretch = (int)MathF.Round((Owner.Position.X - firstStretch.X) / StStage.StretchLength);
        (arch.Active, hollow.Active) = (stretch >= 0, desert.IsWayFree(stretch));
    }
}
