namespace Quillfen.Tallyvale.Utilities;

/// <summary>Writes the version of this build into the text beside it.</summary>
public sealed class BuildVersion : Component
{
    protected override void OnStarted() => Get<TextMesh>()!.Text = "V" + BuildEnv.instance.GetFullVersionNumber();

    // It would lie on the frame of the basket.
    protected override void OnFrame() => Get<TextMesh>()!.Enabled = BkBasket.Inst is not ({ m_IsOpen: true } or { m_IsClosing: true });
}
