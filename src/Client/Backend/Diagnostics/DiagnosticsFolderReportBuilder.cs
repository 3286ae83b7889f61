using System.Globalization;
using System.IO.Compression;
using System.Text;
using System.Text.RegularExpressions;
using Quillfen.Tallyvale;

namespace Vexo.Diagnostics;

/// <summary>Gathers what a report of trouble holds.</summary>
public interface IDiagnosticReportBuilder
{
    IEnumerable<KeyValuePair<string, string?>> GetMetadata();
    (byte[] Bytes, string FileName) GetData();
}

/// <summary>Reports one folder of the game's data, with every sign-in blanked out, and the facts of the machine.</summary>
public partial class DiagnosticsFolderReportBuilder(DiagnosticsFolderReportBuilder.Settings settings) : IDiagnosticReportBuilder
{
    static readonly EnumerationOptions allButLinks = new() { RecurseSubdirectories = true, AttributesToSkip = FileAttributes.ReparsePoint };

    public string SourceFolderPath => Path.Combine(Application.DataFolder, settings.sourceFolder);
    public string SourceTargetFile => Path.Combine(Application.DataFolder, $"{settings.fileNameWithoutExtension}.zip");

    static Application Application => World.Current.Application;

    // A member's value in JSON that may itself be quoted in JSON, however deep, also where a damaged file breaks off; and any signed token.
    [GeneratedRegex("""(?<name>(?:_token|secret|password)(?<depth>\\*)"\s*:\s*\k<depth>").*?(?=(?<!\\)\k<depth>"|$)|eyJ[\w.-]{20,}""", RegexOptions.IgnoreCase | RegexOptions.Multiline)]
    private static partial Regex Secret { get; }

    public virtual IEnumerable<KeyValuePair<string, string?>> GetMetadata()
    {
        yield return new("version", BuildEnv.instance.GetFullVersionNumber());
        yield return new("isEditor", Application.IsEditor.ToString());
        yield return new("buildProductId", BuildEnv.instance.GetBuildProductId());
        yield return new("bundleId", AppInfoUtility.GetBundleId());
        yield return new("os", Device.OperatingSystem);
        yield return new("deviceModel", Device.Model);
        yield return new("deviceName", Device.Name);
        yield return new("processorType", Device.Processor);
        yield return new("systemMemorySize", Device.MemoryMegabytes.ToString(CultureInfo.InvariantCulture));
        yield return new("graphicsMemorySize", Device.Graphics.MemoryMegabytes.ToString(CultureInfo.InvariantCulture));
        yield return new("graphicsDeviceName", Device.Graphics.Name);
        yield return new("graphicsDeviceVendor", Device.Graphics.Vendor);
        yield return new("graphicsDeviceVersion", Device.Graphics.Version);
        yield return new("graphicsDeviceType", Device.Graphics.Type);
    }

    /// <summary>The archive is made in memory, so that no failure can leave it lying about.</summary>
    public virtual (byte[] Bytes, string FileName) GetData()
    {
        File.Delete(SourceTargetFile);
        using var bytes = new MemoryStream();
        using (var archive = new ZipArchive(bytes, ZipArchiveMode.Create))
            foreach (var file in new DirectoryInfo(SourceFolderPath).EnumerateFiles("*", allButLinks))
            {
                using var entry = archive.CreateEntry(Path.GetRelativePath(SourceFolderPath, file.FullName).Replace('\\', '/')).Open();
                if (file.Length > 0) // the folder's lock is empty, and cannot be opened
                    entry.Write(WithoutSecrets(file));
            }
        return (bytes.ToArray(), Path.GetFileName(SourceTargetFile));
    }

    // Latin-1 has a character for every byte, so all else stays as it was.
    static byte[] WithoutSecrets(FileInfo file)
    {
        using var text = new StreamReader(file.Open(FileMode.Open, FileAccess.Read, FileShare.ReadWrite), Encoding.Latin1, detectEncodingFromByteOrderMarks: false);
        return Encoding.Latin1.GetBytes(Secret.Replace(text.ReadToEnd(), "${name}(removed)"));
    }

    public sealed class Settings
    {
        /// <summary>Below the game's data folder.</summary>
        public string sourceFolder = "data";

        public string fileNameWithoutExtension = "DiagnosticsReport";
    }
}
