namespace Quillfen.Tallyvale;

/// <summary>Single stones come in two shapes.</summary>
public sealed class StModelStone : MotleyModel
{
    public readonly ModelItem m_ModelItem1Bis;

    public StModelStone() : base(Model.Stone) => m_ModelItem1Bis = AddShape("Item1Bis");

    public override Colour GetColor() => new(0.6f, 0.6f, 0.6f);
    protected override ItemBase NewItem() => new StItemStone();
}
