namespace Quillfen.Tallyvale;

/// <summary>Grows in a lower corner of the screen. On narrow screens it stays outside instead of covering the friends.</summary>
public sealed class CornerPlant : Component
{
    const float DesignedHalfWidth = 8.89f;

    /// <summary>-1: left, 1: right.</summary>
    public int m_Side;

    protected override void OnCreated() => Place();

    protected override void OnFrame() => Place();

    void Place()
    {
        var camera = Camera.Main;
        Owner.LocalPosition = new(m_Side * Math.Max(DesignedHalfWidth, camera.HalfWidth), -camera.HalfHeight, Owner.LocalPosition.Z);
    }
}
