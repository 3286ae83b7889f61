namespace Quillfen.Tallyvale;

// The items that do nothing but belong to their resource.

public sealed class CoinItem : ItemBase
{
    public override Model GetModelName() => Model.Coin;
}

public sealed class FoodAItem : ItemBase
{
    public override Model GetModelName() => Model.FoodA;
}

public sealed class FoodBItem : ItemBase
{
    public override Model GetModelName() => Model.FoodB;
}

public sealed class FoodCItem : ItemBase
{
    public override Model GetModelName() => Model.FoodC;
}

public sealed class DiamondItem : ItemBase
{
    public override Model GetModelName() => Model.Diamond;
}
