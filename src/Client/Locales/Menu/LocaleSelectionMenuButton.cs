using Quillfen.Tallyvale;

namespace Vexo.Glocalization;

/// <summary>A flag and a name that can be pressed.</summary>
public sealed class LocaleSelectionMenuButton(Button? button, Sprite? image, TextMesh? text) : View, ILocaleSelectionMenuButton
{
    public event LocaleEvent? onLocaleSelected;

    public SceneObject Transform => Owner;
    public string CultureName { get; set; } = "";

    public string Label
    {
        get;
        set
        {
            field = value;
            text?.Text = value;
        }
    } = "";

    public string? Flag
    {
        get;
        set
        {
            field = value;
            image?.Picture = value;
        }
    }

    protected override void OnStarted()
    {
        base.OnStarted();
        if (button == null || image == null || text == null)
            throw new InvalidOperationException("button field is not defined");
        button.Clicked.Subscribe(this, _ => OnClick());
        (text.Text, image.Picture) = (Label, Flag);
    }

    void OnClick() => onLocaleSelected?.Invoke(CultureName);
}
