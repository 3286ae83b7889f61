using Microsoft.Xna.Framework.Graphics;

namespace Quillfen.Engine;

/// <summary>
/// Gathers four-cornered pieces of textures and draws them in few calls: what shares a texture goes together,
/// as far as nothing in between lies over it.
/// PERF: without a graphics card a change of texture costs as much as some thousand pixels.
/// </summary>
sealed class QuadBatch : IDisposable
{
    /// <summary>PERF: every flush takes new memory for this many. It stays below what <see cref="SpareMemory"/> has fetched from the system each time.</summary>
    const int Capacity = 1024;

    /// <summary>
    /// PERF: software drawing has a quick way with upright rectangles, but takes it only in calls of up to
    /// 1,020 indices, of which none leads out of the viewport.
    /// </summary>
    const int LargestRun = 1020 / 6;

    readonly GraphicsDevice device;
    readonly RasterizerState withinWindow = new() { CullMode = CullMode.None, ScissorTestEnable = true };
    readonly SpriteEffect effect;
    readonly DynamicVertexBuffer vertexBuffer;
    readonly IndexBuffer indexBuffer;
    readonly VertexPositionColorTexture[] vertices = new VertexPositionColorTexture[Capacity * 4];
    readonly VertexPositionColorTexture[] sorted = new VertexPositionColorTexture[Capacity * 4];
    readonly int[] runOf = new int[Capacity];
    readonly List<(Texture2D Texture, int Count)> runs = [];
    readonly RunMap map = new();
    int count;

    public QuadBatch(GraphicsDevice device)
    {
        this.device = device;
        effect = new(device);
        vertexBuffer = new(device, typeof(VertexPositionColorTexture), vertices.Length, BufferUsage.WriteOnly);
        indexBuffer = new(device, IndexElementSize.SixteenBits, Capacity * 6, BufferUsage.WriteOnly);
        var indices = new ushort[Capacity * 6];
        for (var i = 0; i < indices.Length; i++)
            indices[i] = (ushort)(i / 6 * 4 + (i % 6) switch { 0 => 0, 1 => 1, 2 => 2, 3 => 2, 4 => 1, _ => 3 });
        indexBuffer.SetData(indices);
    }

    public GraphicsDevice Device => device;

    /// <summary>Adds a part of an atlas region, without the region's rim.</summary>
    public void Add(in Quad quad, in QuadPart part)
    {
        var region = quad.Region;
        var texel = new Vector2(1f / region.Page.Width, 1f / region.Page.Height);
        var corner = new Vector2(region.X + 1, region.Y + 1) * texel;
        var size = new Vector2(region.Width - 2, region.Height - 2) * texel;
        var (area, width, height) = (quad.Area, quad.Area.Width, quad.Area.Height);
        var shown = new Box(
            new(area.Min.X + part.From.X * width, area.Max.Y - part.To.Y * height),
            new(area.Min.X + part.To.X * width, area.Max.Y - part.From.Y * height));
        Add(region.Page.Texture, shown, corner + part.From * size, corner + part.To * size, quad.ToPixels, quad.Tint);
    }

    public void Add(Texture2D texture, Box area, Vector2 from, Vector2 to, in Matrix3x2 toPixels, Microsoft.Xna.Framework.Color tint)
    {
        if (count == Capacity)
            Flush();
        var box = area.Transform(toPixels);
        var run = map.Highest(box);
        while (run < runs.Count && (runs[run].Texture != texture || runs[run].Count == LargestRun))
            run++;
        if (run == runs.Count)
            runs.Add((texture, 0));
        runs[run] = (texture, runs[run].Count + 1);
        map.Put(box, run);
        runOf[count] = run;

        // Textures begin at the top, the area at the bottom.
        var corners = vertices.AsSpan(count++ * 4, 4);
        Set(ref corners[0], Vector2.Transform(new(area.Min.X, area.Max.Y), toPixels), from, tint);
        Set(ref corners[1], Vector2.Transform(area.Max, toPixels), new(to.X, from.Y), tint);
        Set(ref corners[2], Vector2.Transform(area.Min, toPixels), new(from.X, to.Y), tint);
        Set(ref corners[3], Vector2.Transform(new(area.Max.X, area.Min.Y), toPixels), to, tint);
    }

    public void Flush()
    {
        if (count == 0)
            return;
        Sort();
        vertexBuffer.SetData(sorted, 0, count * 4, SetDataOptions.Discard);
        device.SetVertexBuffer(vertexBuffer);
        device.Indices = indexBuffer;
        device.BlendState = BlendState.AlphaBlend;
        device.DepthStencilState = DepthStencilState.None;
        device.RasterizerState = withinWindow;
        device.SamplerStates[0] = SamplerState.LinearClamp;
        var window = device.Viewport;
        device.ScissorRectangle = window.Bounds;
        device.Viewport = new(window.X - window.Width, window.Y - window.Height, 3 * window.Width, 3 * window.Height);
        effect.TransformMatrix = Microsoft.Xna.Framework.Matrix.CreateTranslation(window.Width, window.Height, 0);
        effect.CurrentTechnique.Passes[0].Apply();
        var first = 0;
        foreach (var (texture, length) in runs)
        {
            device.Textures[0] = texture;
            device.DrawIndexedPrimitives(PrimitiveType.TriangleList, 0, first * 6, length * 2);
            first += length;
        }
        device.Viewport = window;
        runs.Clear();
        map.Clear();
        count = 0;
    }

    public void Dispose()
    {
        withinWindow.Dispose();
        effect.Dispose();
        vertexBuffer.Dispose();
        indexBuffer.Dispose();
    }

    void Sort()
    {
        Span<int> next = runs.Count <= 256 ? stackalloc int[runs.Count] : new int[runs.Count];
        for (var run = 1; run < runs.Count; run++)
            next[run] = next[run - 1] + runs[run - 1].Count;
        for (var i = 0; i < count; i++)
            vertices.AsSpan(i * 4, 4).CopyTo(sorted.AsSpan(next[runOf[i]]++ * 4));
    }

    static void Set(ref VertexPositionColorTexture vertex, Vector2 place, Vector2 texel, Microsoft.Xna.Framework.Color tint)
    {
        vertex.Position = new(place.X, place.Y, 0);
        vertex.TextureCoordinate = new(texel.X, texel.Y);
        vertex.Color = tint;
    }
}
