namespace Quillfen.Tallyvale.Core.Animation;

/// <summary>Lets an object swell and shrink.</summary>
public sealed class Pulsor : Swinging
{
    /// <summary>Without it the object swells from the size that it has, and so grows or shrinks away.</summary>
    public bool useOriginalScale = true;

    float originalScale;

    public void SetScale(float scale) => originalScale = scale;

    protected override void OnCreated()
    {
        base.OnCreated();
        originalScale = Owner.LocalScale.X;
    }

    protected override void OnFrame()
    {
        var middle = useOriginalScale ? originalScale : Owner.LocalScale.X;
        Owner.LocalScale = new(middle + Swing());
    }
}
