namespace Quillfen.Tallyvale;

/// <summary>Single candies come in seven shapes, each in a pastel of its own.</summary>
public sealed class CandyModel() : MotleyModel(Model.Candy, "Item2", "Item3", "Item4", "Item5", "Item6", "Item7")
{
    public override Colour GetColor() => new(0.95f, 0.25f, 0.65f);
    protected override ItemBase NewItem() => new CandyItem();
}
