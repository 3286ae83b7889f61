namespace Quillfen.Tallyvale;

public partial class AppleItem : ItemBase
{
    public override Model GetModelName() => Model.Apple;
}
