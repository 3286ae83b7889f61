namespace Quillfen.Tallyvale.Core.UI;

/// <summary>Shows its cloud as long as the game cannot be saved.</summary>
public sealed class UnsavedSign(SceneObject cloud, TextMesh words) : Component
{
    /// <summary>What the cloud has room for.</summary>
    const float Widest = 5.2f;

    protected override void OnFrame()
    {
        var context = ProfileContextManager.Instance;
        var isNeeded = context is { CannotSave: true } && BkBasket.Inst is not ({ m_IsOpen: true } or { m_IsClosing: true });
        cloud.Active = isNeeded;
        if (!isNeeded)
            return;
        words.Text = context!.TextManager.Get("Saving.Refused");
        words.Owner.LocalScale = new(Math.Min(1, Widest / words.LocalBounds.Width));
    }
}
