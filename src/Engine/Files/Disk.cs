using System.Text;

namespace Quillfen.Engine;

/// <summary>The steps that a safe write asks of a disk; each can fail.</summary>
public interface IDisk
{
    /// <summary>Writes a whole file, down to the disk itself.</summary>
    void Write(string path, Action<TextWriter> write);

    void Copy(string from, string to);

    /// <summary>Gives a file another name in one move, replacing what had that name.</summary>
    void Move(string from, string to);

    void Delete(string path);
}

sealed class Disk : IDisk
{
    public void Write(string path, Action<TextWriter> write)
    {
        using var file = PrivateFiles.Open(path, FileMode.Create);
        using var text = new StreamWriter(file, new UTF8Encoding(encoderShouldEmitUTF8Identifier: false));
        write(text);
        text.Flush();
        file.Flush(flushToDisk: true);
    }

    public void Copy(string from, string to) => File.Copy(from, to, overwrite: true);

    public void Move(string from, string to) => File.Move(from, to, overwrite: true);

    public void Delete(string path) => File.Delete(path);
}
