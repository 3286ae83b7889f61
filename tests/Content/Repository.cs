namespace Quillfen.Tallyvale.Tests;

/// <summary>The source tree that these tests were built from.</summary>
static class Repository
{
    public static string Content { get; } = ContentFolder.Find();

    public static IEnumerable<string> Files(string folder, string pattern) =>
        Directory.EnumerateFiles(Path.GetFullPath(Path.Combine(Content, "..", folder)), pattern, SearchOption.AllDirectories);

    /// <summary>Looks at all files side by side; each fault is one line.</summary>
    public static string[] Faults(IEnumerable<string> files, Func<string, string?> check) =>
        [.. files.AsParallel().Select(file => check(file) is { } fault ? $"{Path.GetRelativePath(Content, file)}: {fault}" : null).OfType<string>().Order()];
}
