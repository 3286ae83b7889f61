namespace Quillfen.Tallyvale.Core.UI;

/// <summary>Shows what is below it as long as the game cannot be saved.</summary>
public sealed class UnsavedSign(TextMesh words) : Component
{
    protected override void OnFrame()
    {
        var context = ProfileContextManager.Instance;
        var isNeeded = context is { CannotSave: true } && BkBasket.Inst is not ({ m_IsOpen: true } or { m_IsClosing: true });
        Owner.Child("Cloud").Active = isNeeded;
        if (isNeeded)
            words.Text = context!.TextManager.Get("Saving.Refused");
    }
}
