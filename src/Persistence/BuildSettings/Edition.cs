using Newtonsoft.Json;
using Newtonsoft.Json.Linq;

namespace Quillfen.Tallyvale;

/// <summary>
/// One way to run the program, read from its settings file: the service layer, the first scene, the data folder,
/// and a section for all else that a layer needs to be told.
/// </summary>
public sealed class Edition
{
    public const string Home = "home";

    readonly JObject settings;

    /// <param name="json">May hold comments, for the grown-up who changes it.</param>
    public Edition(string name, string json)
    {
        Name = name;
        try
        {
            settings = JObject.Parse(json);
        }
        catch (JsonReaderException e)
        {
            throw new SettingException($"The settings of the edition \"{name}\" cannot be read: line {e.LineNumber} is not as it should be.");
        }
        FirstScene = Get<string>("firstScene");
        DataFolderName = Get<string>("dataFolder");
        if (!DataFolderName.All(static letter => char.IsLetterOrDigit(letter) || letter is '-' or '_'))
            throw Wrong("dataFolder", "may hold only letters, digits and hyphens");
        TesterCode = settings.ContainsKey("testerCode") ? Get<string>("testerCode") : "";
    }

    public string Name { get; }
    public string FirstScene { get; }

    /// <summary>Empty for the program's own folder.</summary>
    public string DataFolderName { get; }

    /// <summary>The nickname that opens the testers' short cuts; empty where there is none.</summary>
    public string TesterCode { get; }

    /// <summary>One of the editions that come with the game, or any settings file by its path.</summary>
    public static Edition Load(string nameOrPath, string contentFolder)
    {
        var folder = Path.Combine(contentFolder, "editions");
        var shipped = Directory.GetFiles(folder, "*.json").Select(Path.GetFileNameWithoutExtension).Order().ToList();
        var path = shipped.Contains(nameOrPath) ? Path.Combine(folder, nameOrPath + ".json") : nameOrPath;
        try
        {
            return new(Path.GetFileNameWithoutExtension(path), File.ReadAllText(path));
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException or ArgumentException)
        {
            throw new SettingException($"\"{nameOrPath}\" is neither an edition ({string.Join(", ", shipped)}) nor a settings file that can be read.");
        }
    }

    /// <summary>Where this edition keeps its saves, given the folder of the program.</summary>
    public string DataFolderIn(string programFolder) => DataFolderName == "" ? programFolder : Path.Combine(programFolder, "editions", DataFolderName);

    /// <summary>A setting or a whole section. Members marked <see cref="JsonRequiredAttribute"/> must be there, and unknown ones must not.</summary>
    public T Get<T>(string name)
    {
        if (settings[name] is not { Type: not JTokenType.Null } token)
            throw Wrong(name, "is missing");
        using var reader = token.CreateReader();
        var strict = new JsonSerializer { MissingMemberHandling = MissingMemberHandling.Error, ObjectCreationHandling = ObjectCreationHandling.Replace };
        object? faulty = null;
        strict.Error += (_, e) => faulty ??= e.ErrorContext.Member;
        try
        {
            var value = strict.Deserialize<T>(reader)!;
            return value is Enum && !Enum.IsDefined(typeof(T), value) ? throw Wrong(name, "has a value that cannot be used") : value;
        }
        catch (JsonException e)
        {
            // The reader's own words would repeat the value, which may be a secret.
            throw e.Message.StartsWith("Required", StringComparison.Ordinal) ? Wrong($"{reader.Path}.{faulty}", "is missing")
                : e.Message.StartsWith("Could not find member", StringComparison.Ordinal) ? Wrong(reader.Path, "is unknown")
                : Wrong(reader.Path, "has a value that cannot be used");
        }
    }

    /// <summary>What to throw for a setting that a layer cannot work with, such as "is missing" or "must begin with https".</summary>
    public SettingException Wrong(string setting, string what) => new($"The setting \"{setting}\" of the edition \"{Name}\" {what}.");
}

/// <summary>The program cannot start as it was asked to. The message is one sentence for whoever started it.</summary>
public sealed class SettingException(string message) : Exception(message);
