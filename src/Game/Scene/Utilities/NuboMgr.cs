namespace Quillfen.Tallyvale.Utilities;

/// <summary>The colours of the number characters, the same wherever a number is shown.</summary>
public static class NuboMgr
{
    static readonly Colour[] colours =
    [
        ConvertToColor(50, 50, 50),
        ConvertToColor(110, 85, 148),
        ConvertToColor(255, 153, 0),
        ConvertToColor(255, 3, 0),
        ConvertToColor(122, 148, 0),
        ConvertToColor(150, 146, 142),
        ConvertToColor(255, 79, 0),
        ConvertToColor(0, 140, 230),
        ConvertToColor(255, 103, 182),
        ConvertToColor(118, 69, 63),
        ConvertToColor(44, 49, 32),
    ];

    public static Colour GetNuboColor(int number) => number is >= 0 and <= 10 ? colours[number] : Colour.Black;

    /// <summary>The same, but light enough on black where the usual colour would be lost.</summary>
    public static Colour GetColorOnBlack(int number) => number switch
    {
        0 => ConvertToColor(150, 150, 150),
        10 => ConvertToColor(144, 149, 132),
        _ => GetNuboColor(number),
    };

    public static Colour ConvertToColor(float r, float g, float b, float a = 255) => new(r / 255, g / 255, b / 255, a / 255);
}
