namespace Quillfen.Tallyvale.Core.UI;

/// <summary>Stretches a picture that was drawn for 16:9 over wider screens.</summary>
public sealed class StretchImageOnWideScreens : Component
{
    const float DesignedShape = 1.7777778f;

    public bool scaleX = true, scaleY = true;

    Vector3 designedScale;
    float screenShape;

    protected override void OnCreated()
    {
        designedScale = Owner.LocalScale;
        Stretch();
    }

    protected override void OnFrame()
    {
        if (screenShape != World.Screen.Shape)
            Stretch();
    }

    void Stretch()
    {
        screenShape = World.Screen.Shape;
        var stretch = Math.Max(1, screenShape / DesignedShape);
        Owner.LocalScale = designedScale * new Vector3(scaleX ? stretch : 1, scaleY ? stretch : 1, 1);
    }
}
