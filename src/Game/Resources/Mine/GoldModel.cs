namespace Quillfen.Tallyvale;

public sealed class GoldModel() : GoldenModel(Model.Gold)
{
    public override Colour GetColorBackground() => new(1, 100 / 255f, 0);
    protected override ItemBase NewItem() => new GoldItem();
}
