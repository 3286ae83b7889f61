/// <summary>A small grid of cells, kept row after row. Whoever names a single cell keeps within the grid.</summary>
public sealed partial class SgSignal<T>
{
    T[] m_Data = [];
    int m_Width, m_Height;

    public SgSignal() { }
    public SgSignal(P2i size) => Create(size);
    public SgSignal(int width, int height) => Create(width, height);
    public SgSignal(int width, int height, T[] data) => Create(width, height, data);

    public void Create(P2i size) => Create(size.x, size.y);
    public void Create(int width, int height) => Create(width, height, new T[width * height]);

    /// <summary>The array becomes the cells; it is not copied.</summary>
    public void Create(int width, int height, T[] data) => (m_Width, m_Height, m_Data) = (width, height, data);

    public SgSignal<T> Clone() => new(m_Width, m_Height, [.. m_Data]);

    public T[] GetData() => m_Data;
    public int GetWidth() => m_Width;
    public int GetHeight() => m_Height;
    public int GetNb() => m_Width * m_Height;
    public P2i GetSize() => new(m_Width, m_Height);
    public Box GetRect() => new(Vector2.Zero, GetSize());
    public Rect2i GetRect2i() => new(0, 0, m_Width, m_Height);

    public T Get(int index) => m_Data[index];
    public T Get(int x, int y) => m_Data[x + y * m_Width];
    public T Get(P2i cell) => Get(cell.x, cell.y);

    public void Set(int index, T value) => m_Data[index] = value;
    public void Set(int x, int y, T value) => m_Data[x + y * m_Width] = value;
    public void Set(P2i cell, T value) => Set(cell.x, cell.y, value);

    /// <summary>Where an operator puts its result: the grid that it was handed if the size is right, or else a new one.</summary>
    internal static SgSignal<T> OfSize(P2i size, SgSignal<T>? offered) => offered != null && offered.GetSize() == size ? offered : new(size);
}
