namespace Quillfen.Tallyvale;

// The resources that differ in nothing but their pictures and colours.

/// <summary>A resource that shines like gold.</summary>
public abstract class GoldenModel(Model name) : ModelBase(name)
{
    public override Colour GetColor() => new(1, 210 / 255f, 0);
}

public sealed class ModelCoin : GoldenModel
{
    public ModelCoin() : base(Model.Coin) => m_AttractionDistThreshold = 0.5f;

    public override Colour GetColorBackground() => new(1, 100 / 255f, 0);
    protected override ItemBase NewItem() => new CoinItem();
}

public sealed class BeeModel() : GoldenModel(Model.Bees)
{
    protected override ItemBase NewItem() => new BeeItem();
}

public sealed class DiamondModel() : GoldenModel(Model.Diamond)
{
    public override Colour GetColorBackground() => Colour.Black;
    protected override ItemBase NewItem() => new DiamondItem();
}

/// <summary>Bread, carrots and pears share their colour.</summary>
public abstract class FoodModel<TItem>(Model name) : ModelBase(name) where TItem : ItemBase, new()
{
    public override Colour GetColor() => new(0.9f, 0.3f, 0.3f);
    protected override ItemBase NewItem() => new TItem();
}

public sealed class FoodAModel() : FoodModel<FoodAItem>(Model.FoodA);
public sealed class FoodBModel() : FoodModel<FoodBItem>(Model.FoodB);
public sealed class FoodCModel() : FoodModel<FoodCItem>(Model.FoodC);
