namespace Quillfen.Engine;

/// <summary>The folder of everything that a player sees or hears.</summary>
public static class ContentFolder
{
    /// <summary>The folder "content" beside the program, or the nearest one above it: in the source tree it is not copied.</summary>
    public static string Find() => Find(AppContext.BaseDirectory);

    internal static string Find(string program)
    {
        for (var place = program; place != null; place = Path.GetDirectoryName(place))
            if (Path.Combine(place, "content") is var folder && Directory.Exists(Path.Combine(folder, "fonts"))) // another program's may have the same name
                return folder;
        throw new DataFolderException($"There is no folder \"content\" with the game's pictures and sounds in {program} or above it.");
    }
}
