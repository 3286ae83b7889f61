/*
 * Checks the storage that keeps its keys and values in one file: the exact text in both JSON
 * forms, the difference between null and missing values, and what happens with odd files or wrong
 * types. Open makes a new storage on the same path without loading it, so a test decides when the
 * file is read.
 */
using Vexo.Persistence;
using static Vexo.Persistence.FileBaseDataStorage;

namespace Quillfen.Tallyvale.Tests;

public sealed class FileBaseDataStorageTests : IDisposable
{
    sealed class Mood;

    readonly string folder = Directory.CreateTempSubdirectory("storage-").FullName;
    /// <summary>
    /// The subfolder does not exist at first; Save has to create it, while a test that writes the
    /// file by hand does so itself.
    /// </summary>
    string FilePath => Path.Combine(folder, "data", "one.json");

    FileBaseDataStorage Open(ISerializor<string>? form = null) => new(new ObjectFileStorer(form ?? new JsonSerializor(), FilePath));

    public void Dispose() => Directory.Delete(folder, recursive: true);

    [Fact]
    public void Each_file_has_its_fixed_form()
    {
        const string text = """{"$type":"Vexo.Persistence.FileBaseDataStorage+StringWrapper, Quillfen.Persistence","wrapped":"Zoé"}""";
        AssertForm(new JsonSerializor(), $$$"""{"_data":{"name":{{{text}}}}}""");
        AssertForm(new EngineJsonSerializor(), $$$"""{"dataKeys":["name"],"dataValues":[{{{text}}}]}""");

        void AssertForm(ISerializor<string> form, string expected)
        {
            var storage = Open(form);
            object? told = null;
            // Hears the text that was saved, to be compared with the file's own content.
            storage.OnDataSaved = (_, content) => told = content;
            storage.SetString("name", "Zoé");
            storage.Save();

            Assert.Equal(expected, told);
            // Comparing bytes also rules out a byte order mark and an escaped "é".
            Assert.Equal(System.Text.Encoding.UTF8.GetBytes(expected), File.ReadAllBytes(FilePath));
            // A new storage, so the value can only come from the file.
            storage = Open(form);
            storage.Load();
            Assert.Equal("Zoé", storage.GetString("name", null));
        }
    }

    [Fact]
    public void A_text_is_its_own_or_the_default()
    {
        var storage = Open();
        // A null stored as a text is a value and wins over the default; a null stored as an object
        // counts as no text, so the default is given.
        storage.SetString("nothing", null);
        storage.Set("null", null);
        Assert.Equal((null, "default", "default"), (storage.GetString("nothing", "default"), storage.GetString("null", "default"), storage.GetString("missing", "default")));
        Assert.Equal(0, storage.Get<int>("null"));
        Assert.Throws<KeyNotFoundException>(() => storage.Get("missing"));
    }

    /// <summary>
    /// In the first row "b" has no value and is dropped. In the second "a" comes twice: loading
    /// fails and leaves the storage empty.
    /// </summary>
    [Theory]
    [InlineData("""{"dataKeys":["a","b"],"dataValues":[null]}""", true)]
    [InlineData("""{"dataKeys":["a","a"],"dataValues":[null,null]}""", false)]
    public void The_app_wide_form_takes_the_keys_that_have_a_value_each_once(string content, bool good)
    {
        Directory.CreateDirectory(Path.GetDirectoryName(FilePath)!);
        File.WriteAllText(FilePath, content);
        var storage = Open(new EngineJsonSerializor());

        Assert.Equal(good, Record.Exception(storage.Load) == null);

        Assert.Equal(good ? ["a"] : [], storage.GetAllKeys());
    }

    [Fact]
    public void A_value_of_a_wrong_type_is_looked_up_in_the_file_and_costs_no_unsaved_one()
    {
        var storage = Open();
        storage.SetString("name", "Zoé");
        storage.SetString("music", "0.5");
        storage.Save();
        // Now memory holds a Mood while the file still has the text, so asking for a StringWrapper
        // has to go back to the file.
        storage.Set("name", new Mood());
        storage.SetString("music", "0.7");

        Assert.Equal("Zoé", storage.Get<StringWrapper>("name")!.wrapped);
        Assert.Throws<InvalidCastException>(() => storage.Get<Mood>("music"));
        // Neither memory nor file has a Mood under "music". The vain look into the file must not
        // bring back its 0.5 over the unsaved 0.7.
        Assert.Equal("0.7", storage.GetString("music", null));
    }
}
