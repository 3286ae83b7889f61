/*
 * Ties the fish resource to its blue colour and to the item class that is made for it.
 */
namespace Quillfen.Tallyvale;

public sealed class FishModel() : ModelBase(Model.Fish)
{
    public override Colour GetColor() => new(0, 0.5f, 0.8f);
    protected override ItemBase NewItem() => new FishItem();
}
