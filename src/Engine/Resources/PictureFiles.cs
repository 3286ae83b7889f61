namespace Quillfen.Engine;

/// <summary>
/// The files that one picture is drawn from, as paths that can be opened:
/// layers from back to front, or the frames of a flip-book in order of time. Empty: there is nothing to see.
/// A path may end in "#lid": then all other named groups of that file are left out.
/// </summary>
public sealed record PictureFiles(IReadOnlyList<string> Files, bool IsFlipBook = false)
{
    /// <summary>Path and name of an SVG filter that the finished drawing goes through: ".../looks.svg#neg".</summary>
    public string? Filter { get; init; }
}
