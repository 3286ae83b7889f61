namespace Quillfen.Engine;

/// <summary>The folder where a program stores what it must not forget.</summary>
public static class DataFolder
{
    /// <summary>
    /// A folder of this name where the system keeps its user's data, unless the environment variable points elsewhere.
    /// </summary>
    public static string Find(string name, string variable)
    {
        var chosen = Environment.GetEnvironmentVariable(variable);
        var folder = string.IsNullOrEmpty(chosen)
            ? Path.Combine(Environment.GetFolderPath(Environment.SpecialFolder.LocalApplicationData, Environment.SpecialFolderOption.DoNotVerify), name)
            : Path.GetFullPath(chosen);
        Directory.CreateDirectory(folder);
        return folder;
    }
}
