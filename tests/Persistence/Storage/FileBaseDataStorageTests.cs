using Vexo.Persistence;

namespace Quillfen.Tallyvale.Tests;

public sealed class FileBaseDataStorageTests : IDisposable
{
    readonly string folder = Directory.CreateTempSubdirectory("storage-").FullName;
    string FilePath => Path.Combine(folder, "data", "one.json");

    FileBaseDataStorage Open(ISerializor<string>? form = null) => new(new ObjectFileStorer(form ?? new JsonSerializor(), FilePath));

    public void Dispose() => Directory.Delete(folder, recursive: true);

    [Fact]
    public void Each_file_has_its_fixed_form()
    {
        var storage = Open();
        storage.SetString("name", "Zoé");
        storage.Save();
        const string text = """{"$type":"Vexo.Persistence.FileBaseDataStorage+StringWrapper, Quillfen.Persistence","wrapped":"Zoé"}""";
        Assert.Equal($$$"""{"_data":{"name":{{{text}}}}}""", File.ReadAllText(FilePath));
        Assert.Equal((byte)'{', File.ReadAllBytes(FilePath)[0]);

        storage = Open(new EngineJsonSerializor());
        storage.SetString("name", "Zoé");
        storage.Save();
        Assert.Equal($$$"""{"dataKeys":["name"],"dataValues":[{{{text}}}]}""", File.ReadAllText(FilePath));
    }
}
