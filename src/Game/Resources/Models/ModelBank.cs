namespace Quillfen.Tallyvale;

/// <summary>Holds the one model of each resource.</summary>
public static class ModelBank
{
    /// <summary>In the order of <see cref="Model"/>.</summary>
    public static readonly List<ModelBase> models = [];

    /// <summary>Where the basket puts the trays and the items that it makes; none in a scene without a basket.</summary>
    public static SceneObject? m_CreatedLevelDir => BkBasket.Inst?.Owner.Find("Created/Level");
    public static SceneObject? m_CreatedItemDir => BkBasket.Inst?.Owner.Find("Created/Item");

    /// <summary>Makes the models anew, for the scene that is just coming to life.</summary>
    public static void Create()
    {
        models.Clear();
        models.AddRange(
            new ModelCoin(), new AppleModel(), new FishModel(), new StModelStone(), new GoldModel(), new BeeModel(),
            new FoodAModel(), new FoodBModel(), new FoodCModel(), new CandyModel(), new DiamondModel());
    }

    public static ModelBase GetModel(int index) => models[index];

    public static ModelBase GetModel(Model model) => models[(int)model];
}
