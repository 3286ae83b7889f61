namespace Quillfen.Tallyvale;

/// <summary>Single candies come in seven shapes, each in a pastel of its own.</summary>
public sealed class CandyModel : MotleyModel
{
    public readonly ModelItem m_ModelItem2, m_ModelItem3, m_ModelItem4, m_ModelItem5, m_ModelItem6, m_ModelItem7;

    public CandyModel() : base(Model.Candy)
    {
        (m_ModelItem2, m_ModelItem3, m_ModelItem4) = (AddShape("Item2"), AddShape("Item3"), AddShape("Item4"));
        (m_ModelItem5, m_ModelItem6, m_ModelItem7) = (AddShape("Item5"), AddShape("Item6"), AddShape("Item7"));
    }

    public override Colour GetColor() => new(0.95f, 0.25f, 0.65f);
    protected override ItemBase NewItem() => new CandyItem();
}
