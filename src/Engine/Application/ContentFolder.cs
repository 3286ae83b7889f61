namespace Quillfen.Engine;

/// <summary>The folder of everything that a player sees or hears.</summary>
public static class ContentFolder
{
    /// <summary>The folder "content" beside the program, or the nearest one above it: in the source tree it is not copied.</summary>
    public static string Find()
    {
        for (var place = AppContext.BaseDirectory; place != null; place = Path.GetDirectoryName(place))
            if (Path.Combine(place, "content") is var folder && Directory.Exists(folder))
                return folder;
        throw new DataFolderException($"There is no folder \"content\" in {AppContext.BaseDirectory} or above it.");
    }
}
