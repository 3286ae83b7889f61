using System.Text;

namespace Quillfen.Engine;

/// <summary>
/// A file that is replaced whole or not at all: whatever fails on the way, and whenever the program is killed,
/// the old text or the new one is there. The text before stays as a copy beside it.
/// </summary>
public sealed class SafeFile(string path, IDisk? disk = null)
{
    readonly IDisk disk = disk ?? new Disk();

    public string Path { get; } = path;

    string CopyPath => Path + ".copy";

    /// <summary>Replaces the file, and makes its folder when there is none yet.</summary>
    public void Write(Action<TextWriter> write)
    {
        Directory.CreateDirectory(System.IO.Path.GetDirectoryName(Path)!);
        var beside = Path + ".new";
        disk.Write(beside, write);
        if (File.Exists(Path))
        {
            // Through a file of its own, or a full disk would leave half a copy.
            disk.Copy(Path, CopyPath + ".new");
            disk.Move(CopyPath + ".new", CopyPath);
        }
        disk.Move(beside, Path);
    }

    /// <summary>Keeps a damaged file under another name, and tells the name.</summary>
    public string PutAside()
    {
        var aside = Path + ".damaged";
        for (var i = 2; File.Exists(aside); i++)
            aside = $"{Path}.damaged{i}";
        disk.Move(Path, aside);
        return aside;
    }

    /// <summary>Puts the copy in the place of the file, if there is one.</summary>
    public bool BringBackCopy()
    {
        if (!File.Exists(CopyPath))
            return false;
        disk.Move(CopyPath, Path);
        return true;
    }

    /// <summary>Deletes the file and its copy.</summary>
    public void Delete()
    {
        File.Delete(CopyPath);
        File.Delete(Path);
    }
}

/// <summary>The steps of a safe write; each can fail.</summary>
public interface IDisk
{
    /// <summary>Writes a whole file, down to the disk itself.</summary>
    void Write(string path, Action<TextWriter> write);

    void Copy(string from, string to);

    /// <summary>Gives a file another name in one move, replacing what had that name.</summary>
    void Move(string from, string to);
}

sealed class Disk : IDisk
{
    public void Write(string path, Action<TextWriter> write)
    {
        using var file = File.Create(path);
        using var text = new StreamWriter(file, new UTF8Encoding(encoderShouldEmitUTF8Identifier: false));
        write(text);
        text.Flush();
        file.Flush(flushToDisk: true);
    }

    public void Copy(string from, string to) => File.Copy(from, to, overwrite: true);

    public void Move(string from, string to) => File.Move(from, to, overwrite: true);
}
