using static Quillfen.Tallyvale.ItemBase;

namespace Quillfen.Tallyvale;

/// <summary>Apples: unlike other things they grow, lean on their underside and throw a shadow.</summary>
public sealed class AppleModel() : ModelBase(Model.Apple)
{
    public override Colour GetColor() => new(1, 0.3f, 0.3f);
    public override Colour GetColorLight() => new(1, 0.5f, 0.5f);

    protected override ItemBase NewItem() => new AppleItem();

    protected override SceneObject BuildItem(string picture, int column, ModelType type)
    {
        var apple = (AppleItem)NewItem();
        if (column > 0)
            apple.m_MaxTiltDegree = 10; // a full basket would spill
        return new($"Apple{BkMathFunc.GetValueOfColumn(column)}") { apple, new Body { IsKinematic = true }, apple.BuildParts(picture, PictureScale(column)) };
    }
}
