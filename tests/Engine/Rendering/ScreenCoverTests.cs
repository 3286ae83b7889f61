namespace Quillfen.Engine.Tests;

public class ScreenCoverTests
{
    const int Width = 320, Height = 200;

    // A solid disc: its corners are empty, its edge is neither.
    static AtlasRegion Disc(int size)
    {
        var pixels = new uint[size * size];
        for (var i = 0; i < size * size; i++)
        {
            var distance = new Vector2(i % size + 0.5f - size / 2f, i / size + 0.5f - size / 2f).Length();
            pixels[i] = (uint)(255 * Math.Clamp(size / 2f - 2 - distance, 0, 1)) << 24;
        }
        return new(null!, 0, 0, size, size) { Solid = new(pixels, size, size, size) };
    }

    static float AlphaAt(Quad quad, Vector2 pixel)
    {
        Matrix3x2.Invert(quad.ToPixels, out var back);
        var point = Vector2.Transform(pixel, back);
        if (!quad.Area.Contains(point))
            return 0;
        var size = quad.Region.Width;
        var texel = (point - quad.Area.Min) / quad.Area.Size * (size - 2) + Vector2.One;
        return Math.Clamp(size / 2f - 2 - (texel - new Vector2(size / 2f)).Length(), 0, 1) * quad.Tint.A / 255;
    }

    static bool Shows(QuadPart part, Quad quad, Vector2 pixel)
    {
        Matrix3x2.Invert(quad.ToPixels, out var back);
        var point = (Vector2.Transform(pixel, back) - quad.Area.Min) / quad.Area.Size;
        return new Box(part.From, part.To).Contains(new Vector2(point.X, 1 - point.Y));
    }

    [Fact]
    public void Nothing_that_can_be_seen_is_left_out_and_much_of_the_rest_is()
    {
        var chance = new Random(5);
        var cover = new ScreenCover();
        var (drawn, whole) = (0, 0);
        for (var round = 0; round < 10; round++)
        {
            var quads = new List<Quad>();
            for (var i = 0; i < 12; i++)
            {
                var scale = new Vector2(chance.Next(2) * 2 - 1, chance.Next(2) * 2 - 1) * (0.5f + chance.NextSingle());
                var toPixels = Matrix3x2.CreateScale(scale) * Matrix3x2.CreateTranslation(chance.NextSingle() * Width, chance.NextSingle() * Height);
                var alpha = chance.Next(4) == 0 ? 128 : 255;
                quads.Add(new(Disc(chance.Next(60, 200)), Box.Around(default, new(200, 160)), toPixels, new(0, 0, 0, alpha)));
            }
            var parts = cover.Cut(quads, new(Width, Height)).ToArray();

            for (var y = 0.5f; y < Height; y += 5)
                for (var x = 0.5f; x < Width; x += 5)
                {
                    var pixel = new Vector2(x, y);
                    var isOpen = true;
                    for (var i = quads.Count - 1; i >= 0; i--)
                    {
                        var alpha = AlphaAt(quads[i], pixel);
                        var isDrawn = parts.Any(part => part.Quad == i && Shows(part, quads[i], pixel));
                        Assert.True(isDrawn || !isOpen || alpha == 0, $"Quad {i} is missing at {pixel} in round {round}.");
                        drawn += isDrawn ? 1 : 0;
                        whole += Shows(new(i, Vector2.Zero, Vector2.One), quads[i], pixel) ? 1 : 0;
                        isOpen &= alpha < 1;
                    }
                }
        }
        Assert.True(drawn < whole * 2 / 3, $"{drawn} drawn of {whole}");
    }

    [Fact]
    public void A_window_of_another_shape_may_have_as_many_cells()
    {
        var cover = new ScreenCover();
        foreach (var size in new Vector2[] { new(1152, 800), new(1280, 720) })
        {
            var whole = new Quad(Disc(100), new(default, size), Matrix3x2.Identity, new(0, 0, 0, 255));
            Assert.NotEmpty(cover.Cut([whole], size).ToArray());
        }
    }
}
