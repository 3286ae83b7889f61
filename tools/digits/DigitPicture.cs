/*
 * Builds SVG text from stroke JSON by defining one path and drawing it four times. Later uses
 * paint over earlier ones, so the widths must shrink from 50 to 28 for the rim to stay visible.
 */
using System.Globalization;
using System.Numerics;
using Quillfen.Tallyvale.Localization.NbrUtil;

namespace Quillfen.Tallyvale.Tools;

/// <summary>Draws the picture of a digit from its strokes.</summary>
public static class DigitPicture
{
    const float Spacing = 4;

    /// <summary>White, because the game tints it; the dark rim stays dark.</summary>
    public static string Draw(string name, string strokes) => $"""
        <svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 256 316" fill="none" stroke-linejoin="round" stroke-linecap="round">
          <!-- Made by tools/digits from strokes/{name}.json: change that file instead. -->
          <defs><path id="d" d="{string.Join(" ", DigitStrokes.Read(strokes, Spacing).Select(Path))}"/></defs>
          <g stroke="#3A2340" stroke-width="50"><use href="#d"/><use href="#d" x="1.2" y="2"/></g>
          <use href="#d" stroke="#D5CCE0" stroke-width="34"/>
          <use href="#d" stroke="#fff" stroke-width="28" x="-2" y="-2.5"/>
        </svg>

        """;

    /// <summary>
    /// Starts each line with its own M, so separate strokes stay unconnected; (1, 2) and (3.14, 4)
    /// give "M1 2L3.1 4". The invariant culture matters because SVG reads a decimal comma as a
    /// separator between numbers.
    /// </summary>
    static string Path(List<Vector2> line) => "M" + string.Join("L", line.Select(static point => string.Create(CultureInfo.InvariantCulture, $"{point.X:0.#} {point.Y:0.#}")));
}
