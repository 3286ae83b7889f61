namespace Quillfen.Engine.Tests;

public class AtlasPageTests
{
    [Fact]
    public void Regions_never_overlap_and_given_back_space_serves_again()
    {
        var chance = new Random(3);
        var page = new AtlasPage(null!, 1024, 512);
        var regions = new List<AtlasRegion>();
        for (var i = 0; i < 4000; i++)
        {
            if (page.TryPlace(chance.Next(1, 300), chance.Next(1, 300), mayWaste: i % 2 == 0) is { } added)
            {
                Assert.InRange(added.X + added.Width, 1, page.Width);
                Assert.InRange(added.Y + added.Height, 1, page.Height);
                Assert.DoesNotContain(regions, other =>
                    added.X < other.X + other.Width && other.X < added.X + added.Width &&
                    added.Y < other.Y + other.Height && other.Y < added.Y + added.Height);
                regions.Add(added);
            }
            for (var gone = chance.Next(3); gone > 0 && regions.Count > 40; gone--)
            {
                var at = chance.Next(regions.Count);
                page.Remove(regions[at]);
                regions.RemoveAt(at);
            }
        }
        Assert.True(regions.Count > 30, $"Only {regions.Count} regions fit.");

        regions.ForEach(page.Remove);
        Assert.True(page.IsEmpty);
        Assert.NotNull(page.TryPlace(page.Width, page.Height, mayWaste: false));
    }
}
