using Quillfen.Tallyvale.Utilities;

namespace Quillfen.Tallyvale.Tests;

public sealed class LetterTests
{
    [Fact]
    public void All_fifteen_glyphs_fill_their_field_and_have_no_gap_within_a_stroke()
    {
        using var game = new HeadlessGame(contentFolder: ContentFolder.Find());

        Assert.Equal(15, NbDrawLetterBk.Glyphs.Count);
        foreach (var name in NbDrawLetterBk.Glyphs)
        {
            var letter = NbDrawLetterBk.GetLetter_LL(name);
            var points = letter.m_LStroke.SelectMany(static stroke => stroke.m_LPntSpline).ToList();
            Assert.Equal(name, letter.m_Name);
            Assert.InRange(points.Max(static point => point.Y), 0.33f, 0.38f);
            Assert.InRange(points.Min(static point => point.Y), -0.38f, -0.33f);
            foreach (var line in letter.m_LStroke.Select(static stroke => stroke.m_LPntSpline))
                Assert.All(line.Zip(line.Skip(1), Vector2.Distance), static step => Assert.InRange(step, 0, 0.06f));
        }
    }

    [Theory]
    [InlineData(null)]
    [InlineData("[[{\"x\":")]
    [InlineData("[null]")]
    public void A_lost_template_is_logged_and_another_way_to_write_the_digit_is_taken(string? damaged)
    {
        var content = Directory.CreateTempSubdirectory("strokes-");
        var lines = content.CreateSubdirectory("text/RecoNumber/Lines").FullName;
        File.WriteAllText(Path.Combine(lines, "7.txt"), """[[{"x":128,"y":158},{"x":478,"y":158},{"x":128.0,"y":508}]]""");
        if (damaged != null)
            File.WriteAllText(Path.Combine(lines, "7bis.txt"), damaged);
        using var game = new HeadlessGame(contentFolder: content.FullName);

        var letter = NbDrawLetterBk.GetLetter(7);
        content.Delete(recursive: true);

        Assert.Equal([new(0, 0), new(1, 0), new(0, -1)], letter.GetStroke(0).m_LPntFrame);
        Assert.Contains(game.Lines, static line => line.Level == LogLevel.Error && line.Text.Contains("Lines/7bis"));
    }

    [Theory]
    [InlineData(new float[] { 0, 0 }, new int[0])]
    [InlineData(new float[] { 0, 0, 1, 0, 2, 1 }, new[] { 3 })]
    [InlineData(new float[] { 0, 0, 1, 0, 2, 0, 2, 1 }, new[] { 3, 2 })]
    [InlineData(new float[] { 0, 0, 1, 0, 1, 0, 2, 0 }, new[] { 2, 2, 2 })]
    public void A_stroke_is_cut_at_corners_and_doubled_points(float[] coordinates, int[] pieces) =>
        Assert.Equal(pieces, NbrDrawLetter.Stroke.DecomposeLPointWithAngle([.. coordinates.Chunk(2).Select(static pair => new Vector2(pair))]).Select(static piece => piece.Count));

    [Fact]
    public void A_number_is_written_from_the_left_and_its_points_are_counted_through()
    {
        using var game = new HeadlessGame(contentFolder: ContentFolder.Find());

        var letter = NbDrawLetterBk.GetLetter(411);

        var (one, four) = (NuboMgr.GetNuboColor(1), NuboMgr.GetNuboColor(4));
        Assert.Equal([four, four, Colour.Black, one], letter.m_LStroke.Select(static stroke => stroke.m_Color));
        Assert.Equal(3, letter.GetNbLetter());
        Assert.True(letter.GetStroke(0).m_LPntSpline.Max(static point => point.X) < letter.GetStroke(2).m_LPntSpline.Min(static point => point.X));
        var (second, end) = (letter.GetNbSplinePntInStroke(0), letter.GetNbSplinePnt());
        Assert.Equal((0, 1, -1), (letter.GetStrokeNum(second - 1), letter.GetStrokeNum(second), letter.GetStrokeNum(end)));
        Assert.Equal(letter.GetTutorPntInStroke(1, 2), letter.GetTutorPnt(second + 2, out _));
        Assert.Equal(letter.GetStroke(3).m_LPntSpline[^1], letter.GetSplinePnt(end + 5, out _));
        Assert.Equal(default, letter.GetTutorPnt(end, out _));
    }

    [Fact]
    public void A_new_glyph_is_saved_in_the_form_of_a_template()
    {
        using var game = new HeadlessGame();
        var letter = new NbrDrawLetter { m_Name = "1new" };
        letter.AddPnt(new(12, 30.5f), stroke: 1);

        letter.SaveLPnt();

        Assert.Equal("""[[],[{"x":12.0,"y":30.5}]]""", File.ReadAllText(Path.Combine(game.World.Application.DataFolder, "Resources/RecoNumber/Lines/1new.txt")));
    }
}
