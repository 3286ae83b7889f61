namespace Quillfen.Engine;

/// <summary>Files and folders that only their user may read. On Windows the user's data folder is that by itself.</summary>
static class PrivateFiles
{
    const UnixFileMode FileRights = UnixFileMode.UserRead | UnixFileMode.UserWrite, FolderRights = FileRights | UnixFileMode.UserExecute;

    public static FileStream Open(string path, FileMode mode, FileShare share = FileShare.Read, int bufferSize = 4096)
    {
        var options = new FileStreamOptions { Mode = mode, Access = FileAccess.Write, Share = share, BufferSize = bufferSize };
        if (!OperatingSystem.IsWindows())
            options.UnixCreateMode = FileRights;
        return new(path, options);
    }

    public static DirectoryInfo CreateFolder(string path) =>
        OperatingSystem.IsWindows() ? Directory.CreateDirectory(path) : Directory.CreateDirectory(path, FolderRights);

    /// <summary>Takes all rights from everybody else, where the file system allows that.</summary>
    public static void Close(FileSystemInfo entry)
    {
        try
        {
            if (!OperatingSystem.IsWindows())
                entry.UnixFileMode &= entry is DirectoryInfo ? FolderRights : FileRights;
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException) { } // a memory stick, or somebody else's folder
    }
}
