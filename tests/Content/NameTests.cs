using System.Text.RegularExpressions;

namespace Quillfen.Tallyvale.Tests;

/// <summary>Names lead to files, in the letter case that every system needs.</summary>
public sealed partial class NameTests
{
    static readonly HashSet<string> files = [.. Repository.Files("content", "*")];
    static readonly NameTable table = new(Repository.Content);

    [Fact]
    public void Every_row_of_the_table_leads_to_files()
    {
        var wrong = table.Texts.Where(static row => !files.Contains(row.Value)).Select(static row => row.Key).ToList();
        foreach (var (name, picture) in table.Pictures)
            if (!picture.Files.All(static file => Exists(file) && (file.Filter == null || Exists(file.Filter))))
                wrong.Add(name);

        Assert.True(table.Pictures.Count > 300);
        Assert.Empty(wrong);
    }

    [Fact]
    public void Every_picture_that_the_code_names_exists()
    {
        var resources = new Quillfen.Engine.Resources(Repository.Content);
        var missing = new List<string>();
        foreach (var file in Repository.Files("src", "*.cs"))
            foreach (var line in File.ReadLines(file))
                if (!line.TrimStart().StartsWith("//", StringComparison.Ordinal))
                    missing.AddRange(PictureName().Matches(line).Select(static found => found.Groups[1].Value).Where(name => resources.Picture(name) == null));

        Assert.Empty(missing);
    }

    static bool Exists(SvgFile file) =>
        files.Contains(file.Path) && (file.Part == null || File.ReadAllText(file.Path).Contains($"id=\"{file.Part}\"", StringComparison.Ordinal));

    [GeneratedRegex(@"\bSprite\(""([^""]+)""")]
    private static partial Regex PictureName();
}
