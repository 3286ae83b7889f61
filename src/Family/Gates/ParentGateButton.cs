namespace Zumlo.Family;

public delegate void ParentGateButtonEventHandler(ParentGateButton button);

/// <summary>A coloured button with a shape on it.</summary>
public sealed class ParentGateButton : Component
{
    const string Pictures = "family/gates/";

    readonly Button button = new();
    readonly Sprite shape = new(), background = new(Pictures + "button-face"), embossShadow = new(Pictures + "button-shadow"), embossHighlight = new(Pictures + "button-light");

    public event ParentGateButtonEventHandler? OnClick;

    public Colour Color { get => background.Colour; set => background.Colour = embossHighlight.Colour = embossShadow.Colour = value; }
    public string? Shape { get => shape.Picture; set => shape.Picture = value; }

    public SceneObject Build()
    {
        var thing = PictureButton(button, Pictures + "button-shadow", 0.97f).With(this);
        button.Content!.Owner.Holding(
            new("Shadow", scale: 0.97f) { embossShadow },
            new("Face", scale: 0.97f) { background },
            new("Light", scale: 0.97f) { embossHighlight },
            new("Shape", 0, 0.07f, scale: 1.06f) { shape });
        thing.GetBelow<Image>(includeInactive: true)!.Alpha = 0; // it only gives the size
        return thing;
    }

    protected override void OnCreated() => button.Clicked.Subscribe(this, _ => OnClick?.Invoke(this));
}
