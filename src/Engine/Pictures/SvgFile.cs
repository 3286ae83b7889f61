using System.Globalization;
using System.Xml;
using System.Xml.Linq;
using SkiaSharp;
using Svg.Skia;

namespace Quillfen.Engine;

/// <summary>
/// An SVG file, whole or one named group of it, perhaps seen through a filter, which is a part of another file.
/// 100 of its units are one world unit, and its point 0,0 is the origin.
/// </summary>
public sealed record SvgFile(string Path, string? Part = null, SvgFile? Filter = null)
{
    public const float UnitsPerWorldUnit = 100;

    // Filters draw rims around the shape.
    const float FilterMargin = 4;

    static readonly XNamespace svg = "http://www.w3.org/2000/svg";

    /// <summary>The name "art/looks.svg#neg" means the element "neg" of that file. The folder may have a # of its own.</summary>
    internal static SvgFile In(string folder, string name, SvgFile? filter = null)
    {
        var (path, part) = Split(name);
        return new(System.IO.Path.Combine(folder, path), part, filter);
    }

    internal static (string Path, string? Part) Split(string name) => name.Split('#') is [var path, var part] ? (path, part) : (name, null);

    /// <summary>Reads a first picture: the library takes as long to get going as for fifty others.</summary>
    internal static void WarmUp()
    {
        using var svg = new SKSvg();
        svg.FromSvg("""
            <svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 9 9">
              <defs>
                <linearGradient id="a"><stop offset="0" stop-color="#fff"/></linearGradient>
                <radialGradient id="b"><stop offset="0" stop-color="#fff"/></radialGradient>
                <clipPath id="c"><path d="M0 0h9v9z"/></clipPath>
              </defs>
              <g clip-path="url(#c)" opacity=".5" transform="translate(1 1)">
                <path d="M0 0c1 1 2 2 3 3z" fill="url(#a)" stroke="#000"/><circle r="3" fill="url(#b)"/><rect width="2" height="2"/>
              </g>
            </svg>
            """);
    }

    /// <summary>Reads the head of the file only.</summary>
    internal Box ReadBounds()
    {
        using var file = File.OpenRead(Path);
        using var reader = XmlReader.Create(file);
        reader.MoveToContent();
        var (x, y, width, height) = ReadViewBox(reader.GetAttribute("viewBox"));
        return new(new Vector2(x, -y - height) / UnitsPerWorldUnit, new Vector2(x + width, -y) / UnitsPerWorldUnit);
    }

    internal SKPicture Load()
    {
        try
        {
            // Disposing of the loader would dispose of its picture too.
            var loader = new SKSvg();
            using var file = File.OpenRead(Path);
            var picture = Part == null && Filter == null ? loader.Load(file) : loader.FromSvg(Rewrite(XElement.Load(file)).ToString(SaveOptions.DisableFormatting));
            return picture ?? throw new InvalidDataException("nothing in it can be drawn");
        }
        catch (Exception e)
        {
            throw new InvalidDataException($"The picture {Path} is broken: {e.Message}", e);
        }
    }

    (float X, float Y, float Width, float Height) ReadViewBox(string? text)
    {
        var parts = (text ?? "").Split([' ', ','], StringSplitOptions.RemoveEmptyEntries);
        var numbers = new float[4];
        for (var i = 0; i < 4; i++)
            if (parts.Length != 4 || !float.TryParse(parts[i], CultureInfo.InvariantCulture, out numbers[i]))
                throw new InvalidDataException($"The picture {Path} has no viewBox.");
        var margin = Filter == null ? 0 : FilterMargin;
        return (numbers[0] - margin, numbers[1] - margin, numbers[2] + 2 * margin, numbers[3] + 2 * margin);
    }

    XElement Rewrite(XElement root)
    {
        if (Part != null)
            KeepOnly(root, Part);
        return Filter == null ? root : Through(root, Filter);
    }

    /// <summary>All other named groups stay in the file for those that refer to them, but are not drawn.</summary>
    static void KeepOnly(XElement root, string name)
    {
        var kept = root.Descendants(svg + "g").FirstOrDefault(group => (string?)group.Attribute("id") == name)
            ?? throw new InvalidDataException($"it has no group \"{name}\"");
        var others = root.Descendants(svg + "g")
            .Where(group => group.Attribute("id") != null && !group.AncestorsAndSelf().Contains(kept) && !kept.Ancestors().Contains(group))
            .Where(group => !group.Ancestors(svg + "defs").Any())
            .ToList();
        foreach (var other in others)
            other.Remove();
        root.Add(new XElement(svg + "defs", others));
    }

    /// <summary>Filters find the drawing as the group "item", and fill one rectangle.</summary>
    XElement Through(XElement root, SvgFile filter)
    {
        using var file = File.OpenRead(filter.Path);
        var definition = XElement.Load(file).Descendants(svg + "filter").First(one => (string?)one.Attribute("id") == filter.Part);
        var (x, y, width, height) = ReadViewBox((string?)root.Attribute("viewBox"));
        var item = new XElement(svg + "g",
            root.Attributes().Where(attribute => !attribute.IsNamespaceDeclaration && attribute.Name != "viewBox"),
            new XAttribute("id", "item"),
            root.Nodes());
        return new XElement(svg + "svg",
            new XAttribute("viewBox", string.Create(CultureInfo.InvariantCulture, $"{x} {y} {width} {height}")),
            new XElement(svg + "defs", definition, item),
            new XElement(svg + "rect",
                new XAttribute("x", x), new XAttribute("y", y), new XAttribute("width", width), new XAttribute("height", height),
                new XAttribute("filter", $"url(#{filter.Part})")));
    }
}
