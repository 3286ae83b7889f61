/*
 * Gives the apple resource its two reds and makes a new AppleItem on request.
 */
namespace Quillfen.Tallyvale;

public sealed class AppleModel() : ModelBase(Model.Apple)
{
    public override Colour GetColor() => new(1, 0.3f, 0.3f);
    public override Colour GetColorLight() => new(1, 0.5f, 0.5f);
    protected override ItemBase NewItem() => new AppleItem();
}
