using Microsoft.Xna.Framework.Graphics;

namespace Quillfen.Engine;

/// <summary>One texture, filled in shelves: things of like height stand side by side.</summary>
sealed class AtlasPage(Texture2D texture, int width, int height)
{
    readonly List<Shelf> shelves = [new(0, width, height)];

    public Texture2D Texture { get; } = texture;
    public int Width { get; } = width;
    public int Height { get; } = height;

    /// <summary>Last frame in which somebody wanted any of its regions, as of the last count.</summary>
    public long LastWanted { get; set; }

    public bool IsEmpty => shelves.Count == 1 && shelves[0].IsEmpty;

    public AtlasRegion? TryPlace(int width, int height, bool mayWaste)
    {
        var best = -1;
        for (var i = 0; i < shelves.Count; i++)
        {
            var shelf = shelves[i];
            // A shelf in use takes what nearly fills its height.
            if (shelf.Height < height || !mayWaste && !shelf.IsEmpty && shelf.Height > height * 5 / 4 + 4 || shelf.FindGap(width) < 0)
                continue;
            if (best < 0 || shelf.Height < shelves[best].Height)
                best = i;
        }
        if (best < 0)
            return null;

        var chosen = shelves[best];
        if (chosen.IsEmpty && chosen.Height > height)
        {
            shelves.Insert(best + 1, new(chosen.Y + height, Width, chosen.Height - height));
            chosen.Height = height;
        }
        return new(this, chosen.Take(width), chosen.Y, width, height);
    }

    public void Remove(AtlasRegion region)
    {
        var index = shelves.FindIndex(shelf => shelf.Y == region.Y);
        shelves[index].Give(region.X, region.Width);
        // Empty neighbours become one shelf again, for things of any height.
        for (var i = Math.Min(index + 1, shelves.Count - 1); i > 0 && i >= index; i--)
            if (shelves[i].IsEmpty && shelves[i - 1].IsEmpty)
            {
                shelves[i - 1].Height += shelves[i].Height;
                shelves.RemoveAt(i);
            }
    }

    sealed class Shelf(int y, int length, int height)
    {
        readonly List<(int Start, int End)> gaps = [(0, length)];

        public int Y { get; } = y;
        public int Length { get; } = length;
        public int Height { get; set; } = height;

        public bool IsEmpty => gaps is [(0, var end)] && end == Length;

        public int FindGap(int width) => gaps.FindIndex(gap => gap.End - gap.Start >= width);

        public int Take(int width)
        {
            var index = FindGap(width);
            var (start, end) = gaps[index];
            if (end - start == width)
                gaps.RemoveAt(index);
            else
                gaps[index] = (start + width, end);
            return start;
        }

        public void Give(int start, int width)
        {
            var end = start + width;
            var next = gaps.FindIndex(gap => gap.Start >= end);
            var index = next < 0 ? gaps.Count : next;
            if (index < gaps.Count && gaps[index].Start == end)
            {
                end = gaps[index].End;
                gaps.RemoveAt(index);
            }
            if (index > 0 && gaps[index - 1].End == start)
                gaps[index - 1] = (gaps[index - 1].Start, end);
            else
                gaps.Insert(index, (start, end));
        }
    }
}
