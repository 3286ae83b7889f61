using Newtonsoft.Json;

namespace Quillfen.Engine;

/// <summary>Short texts that the program remembers under keys, in one small file that is written at every change.</summary>
public sealed class Preferences(string path)
{
    readonly SafeFile file = new(path);
    Dictionary<string, string>? read;

    /// <summary>The last change would be lost with the end of the program.</summary>
    public bool IsRefused { get; private set; }

    Dictionary<string, string> Entries => read ??= Read();

    public bool Has(string key) => Entries.ContainsKey(key);

    public string? Get(string key) => Entries.GetValueOrDefault(key);

    public void Set(string key, string value)
    {
        if (Get(key) == value)
            return;
        Entries[key] = value;
        Write();
    }

    public void Delete(string key)
    {
        if (Entries.Remove(key))
            Write();
    }

    public void DeleteAll()
    {
        Entries.Clear();
        Write();
    }

    /// <summary>Writes them so that what was deleted is in no file any more.</summary>
    public void LeaveNoTrace() => Write(file.WriteWithoutTrace);

    /// <summary>For when there may be room again.</summary>
    public void WriteRefused()
    {
        if (IsRefused)
            Write();
    }

    Dictionary<string, string> Read()
    {
        if (!file.Exists)
            return [];
        try
        {
            return file.Read(Parse);
        }
        catch (InvalidDataException)
        {
            return []; // told and kept aside
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException)
        {
            throw new DataFolderException($"The preferences cannot be opened: {e.Message}", e);
        }
    }

    static Dictionary<string, string> Parse(TextReader text)
    {
        try
        {
            return JsonConvert.DeserializeObject<Dictionary<string, string>>(text.ReadToEnd()) ?? throw new InvalidDataException("There is nothing in it.");
        }
        catch (JsonException)
        {
            throw new InvalidDataException("It is no JSON."); // the library's own message would quote what is stored
        }
    }

    void Write() => Write(file.Write);

    void Write(Action<Action<TextWriter>> replace)
    {
        try
        {
            replace(text => text.Write(JsonConvert.SerializeObject(Entries, Formatting.Indented)));
            IsRefused = false;
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException)
        {
            IsRefused = true;
            Log.Error($"The preferences could not be written: {e.Message}");
        }
    }
}
