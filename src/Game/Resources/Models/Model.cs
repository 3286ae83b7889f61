namespace Quillfen.Tallyvale;

/// <summary>The kinds of things a child gathers. The value is an index, and saved files hold both it and the name.</summary>
public enum Model
{
    Coin, Apple, Fish, Stone, Gold, Bees, FoodA, FoodB, FoodC, Candy, Diamond,

    /// <summary>The number of kinds.</summary>
    MaxModel,
}

public static class ModelUtility
{
    public static int GetNbModel() => (int)Model.MaxModel;

    public static Model GetModelFromName(string name) =>
        Enum.IsDefined(typeof(Model), name) ? Enum.Parse<Model>(name) : throw new ArgumentException($"There is no resource \"{name}\".", nameof(name));
}
