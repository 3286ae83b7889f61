using Quillfen.Tallyvale.Maths;

/// <summary>A small grid of cells, kept row after row. Whoever names a single cell keeps within the grid.</summary>
public sealed class SgSignal<T>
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

    /// <summary>All cells, row after row.</summary>
    public IEnumerable<P2i> Cells() => Enumerable.Range(0, GetNb()).Select(index => new P2i(index % m_Width, index / m_Width));

    public T Get(int index) => m_Data[index];
    public T Get(int x, int y) => m_Data[x + y * m_Width];
    public T Get(P2i cell) => Get(cell.x, cell.y);

    public void Set(int index, T value) => m_Data[index] = value;
    public void Set(int x, int y, T value) => m_Data[x + y * m_Width] = value;
    public void Set(P2i cell, T value) => Set(cell.x, cell.y, value);

    /// <summary>Where an operator puts its result: the grid that it was handed if the size is right, or else a new one.</summary>
    internal static SgSignal<T> OfSize(P2i size, SgSignal<T>? offered) => offered != null && offered.GetSize() == size ? offered : new(size);

    // Painting shapes. What reaches beyond the grid is left out.

    /// <summary>Whether a cell is to be painted.</summary>
    public delegate bool PntIsInSet(int x, int y);

    public void SetAll(T value, PntIsInSet? test = null) => Fill(GetRect2i(), value, test);

    /// <summary>The outermost ring of cells.</summary>
    public void SetBorder(T value, PntIsInSet? test = null)
    {
        Fill(new(0, 0, m_Width, 1), value, test);
        Fill(new(0, m_Height - 1, m_Width, 1), value, test);
        Fill(new(0, 0, 1, m_Height), value, test);
        Fill(new(m_Width - 1, 0, 1, m_Height), value, test);
    }

    /// <summary>Every cell that the box reaches into; one that only begins at its far edge is not among them.</summary>
    public void SetRect(Box box, T value, PntIsInSet? test = null)
    {
        var inside = RectUtil.Intersection(box, GetRect());
        var (x, y) = ((int)MathF.Floor(inside.Min.X), (int)MathF.Floor(inside.Min.Y));
        Fill(new(x, y, (int)MathF.Ceiling(inside.Max.X) - x, (int)MathF.Ceiling(inside.Max.Y) - y), value, test);
    }

    public void SetDisk(P2i centre, float radius, T value) => SetRect(
        Box.Around(centre, new(2 * radius)), value,
        (x, y) => (x - centre.x) * (x - centre.x) + (y - centre.y) * (y - centre.y) <= radius * radius);

    public void SetLine(P2i start, P2i end, T value)
    {
        foreach (var cell in new SgParser(start, end, GetRect2i()))
            Set(cell, value);
    }

    /// <summary>A thick line: a disk at each end, and thin lines side by side between them.</summary>
    public void SetCapsule(P2i start, P2i end, float radius, T value)
    {
        SetDisk(start, radius, value);
        SetDisk(end, radius, value);
        if (start == end)
            return;
        var isFlat = Math.Abs(end.x - start.x) > Math.Abs(end.y - start.y);
        var reach = (int)MathF.Floor(radius);
        for (var k = -reach; k <= reach; k++)
        {
            P2i aside = isFlat ? new(0, k) : new(k, 0);
            SetLine(start + aside, end + aside, value);
        }
    }

    public void SetLPnt(IEnumerable<P2i> cells, T value)
    {
        foreach (var cell in cells)
            if (GetRect2i().Contains(cell))
                Set(cell, value);
    }

    /// <summary>Wherever the mask is positive. It needs as many cells as this grid, but not its shape.</summary>
    public void SetMask(SgSignal<float> mask, T value)
    {
        if (mask.GetNb() != GetNb())
            Log.Error("Error in SgSignal.SetMask. Mask has not the good size.");
        else
            SetAll(value, (x, y) => mask.Get(x + y * m_Width) > 0);
    }

    void Fill(Rect2i block, T value, PntIsInSet? test)
    {
        for (var y = Math.Max(block.y, 0); y < Math.Min(block.y + block.h, m_Height); y++)
            for (var x = Math.Max(block.x, 0); x < Math.Min(block.x + block.w, m_Width); x++)
                if (test == null || test(x, y))
                    Set(x, y, value);
    }
}
