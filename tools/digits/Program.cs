using Quillfen.Tallyvale.Tools;

// Draws the pictures of all digits again, after their strokes have changed: dotnet run --project tools/digits content
if (args is not [var content])
{
    Console.Error.WriteLine("Usage: dotnet run --project tools/digits CONTENT_FOLDER");
    return 1;
}
foreach (var file in Directory.EnumerateFiles(Path.Combine(content, "strokes"), "*.json"))
{
    var name = Path.GetFileNameWithoutExtension(file);
    File.WriteAllText(Path.Combine(content, "art", "screens", "digits", name + ".svg"), DigitPicture.Draw(name, File.ReadAllText(file)));
}
return 0;
