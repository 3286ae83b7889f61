namespace Quillfen.AccountServices;

/// <summary>A window that only shows something: its cross, Escape and a click beside it all put it away.</summary>
public static class Sheet
{
    /// <summary>The root of the view, hidden at first.</summary>
    /// <param name="closeButton">A cross that the view listens to by itself.</param>
    /// <param name="beside">The same for the shade.</param>
    public static SceneObject Around(View view, SceneObject dialog, Button? closeButton = null, Button? beside = null)
    {
        var (modal, cross) = (new Modal(), closeButton ?? new(() => view.SetVisible(false)));
        modal.Escaped.Subscribe(_ => cross.Click());
        return FullScreen(
            Shade(beside ?? new(cross.Click) { TakesFocus = false }),
            dialog.Holding(CloseButton(cross).Spoken("Quillfen.Spoken.Close"))
        ).With(modal).Fading(view);
    }
}
