namespace Quillfen.Engine;

/// <summary>The content's table: leads from names that the game asks for to files that lie elsewhere. Its head explains the rows.</summary>
sealed class NameTable
{
    const string FilterMark = "filter ";

    readonly string contentFolder;
    readonly List<(string Name, string Folder)> folders = [];

    public NameTable(string contentFolder)
    {
        this.contentFolder = contentFolder;
        var file = Path.Combine(contentFolder, "tables", "resources.tsv");
        if (!File.Exists(file))
            return;
        foreach (var line in File.ReadLines(file))
            if (line.Length > 0 && line[0] != '#')
                Read(line.Split('\t'));
    }

    public Dictionary<string, PictureFiles> Pictures { get; } = [];
    public Dictionary<string, string> Texts { get; } = [];

    /// <summary>The place of a resource without its ending, when a folder of the table holds it.</summary>
    public string? InNamedFolder(string path)
    {
        foreach (var (name, folder) in folders)
            if (path.StartsWith(name, StringComparison.Ordinal))
                return Path.Combine(contentFolder, folder, path[name.Length..]);
        return null;
    }

    void Read(string[] columns)
    {
        var (name, kind, files) = (columns[0], columns[1], columns[2]);
        if (kind == "folder")
            folders.Add((name, files));
        else
            foreach (var (one, parts) in Braces.Expand(name, files))
                if (kind == "text")
                    Texts.Add(one, Path.Combine(contentFolder, parts[0]));
                else
                    Pictures.Add(one, Picture(parts, kind == "flip-book"));
    }

    PictureFiles Picture(List<string> parts, bool isFlipBook)
    {
        SvgFile? filter = null;
        if (parts[^1].StartsWith(FilterMark, StringComparison.Ordinal))
        {
            filter = SvgFile.In(contentFolder, parts[^1][FilterMark.Length..]);
            parts.RemoveAt(parts.Count - 1);
        }
        parts.Remove("-");
        return new([.. parts.Select(part => SvgFile.In(contentFolder, part, filter))], isFlipBook);
    }
}
