using System.Globalization;
using Quillfen.Tallyvale.Utilities;

namespace Quillfen.Tallyvale;

/// <summary>Names, stores and lists the files of handwriting samples that developers collect.</summary>
public sealed partial class NbrRecoFile
{
    public static string m_LastSavedFileName = "";

    public List<string> m_LFiles = [];

    public static string GetDir() => FileSystemUtil.GetExternDataPath();

    public static void SaveTxtInFile(string text, string path) => FileSystemUtil.SaveTxtInFile(text, path);
    public static string ReadTxtInFile(string path) => FileSystemUtil.ReadTxtInFile(path);
    public static void SaveInfoOnline(Info sample) => FtpMgr.Inst?.SendData(sample.ToString());

    /// <summary>Lists the samples of a folder below <see cref="GetDir"/>, unless it has a list already.</summary>
    public void StartFiles(string folderName)
    {
        if (m_LFiles.Count > 0)
            return;
        var folder = Path.Combine(GetDir(), folderName);
        if (Directory.Exists(folder))
            m_LFiles = [.. Directory.GetFiles(folder).Where(static file => !Path.GetFileName(file).Contains("DS_Store", StringComparison.Ordinal))];
        else
            Log.Warning($"Directory inexistant: {folder}");
    }

    /// <summary>Returns the file's path.</summary>
    /// <param name="absolute">The folder is a whole path and is made; otherwise it is one that exists below <see cref="GetDir"/>.</param>
    public string SaveInfo(string folder, Info sample, bool absolute)
    {
        var start = sample.m_NameLetterTarget == "" ? "Nope" : FormattableString.Invariant($"{sample.m_NameLetterTarget}_{sample.m_ReadabilityTarget:0.0}");
        var name = $"{start}_{Clock.LocalNow.ToString(CultureInfo.InvariantCulture)}";
        // The target may have been read from somebody's file, so it too loses what could lead into another folder.
        name = string.Concat(name.Select(static letter => char.IsWhiteSpace(letter) || letter is '/' or '\\' or ':' ? '_' : letter));
        var path = Path.Combine(absolute ? Directory.CreateDirectory(folder).FullName : Path.Combine(GetDir(), folder), name + ".txt");
        SaveTxtInFile(sample.ToString(), path);
        return m_LastSavedFileName = path;
    }
}
