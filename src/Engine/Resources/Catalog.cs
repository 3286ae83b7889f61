using Newtonsoft.Json;

namespace Quillfen.Engine;

/// <summary>Further resources, which a file beside them lists: names without ending lead to files below its folder.</summary>
static class Catalog
{
    /// <summary>Full paths of the files, by name with ending.</summary>
    public static Dictionary<string, string> Read(string catalogFile)
    {
        var folder = Path.GetFullPath(Path.GetDirectoryName(catalogFile)!) + Path.DirectorySeparatorChar;
        var rows = JsonConvert.DeserializeObject<Dictionary<string, string>>(File.ReadAllText(catalogFile)) ?? [];
        return rows.ToDictionary(static row => row.Key + Path.GetExtension(row.Value), row => Inside(folder, row.Value));
    }

    static string Inside(string folder, string file)
    {
        var path = Path.GetFullPath(file, folder);
        return path.StartsWith(folder, StringComparison.Ordinal) ? path : throw new InvalidDataException($"\"{file}\" lies outside the catalog's folder.");
    }
}
