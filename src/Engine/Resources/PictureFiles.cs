namespace Quillfen.Engine;

/// <summary>
/// The files that one picture is drawn from: layers from back to front, or the frames of a flip-book in order of time.
/// Empty: there is nothing to see.
/// </summary>
public sealed record PictureFiles(IReadOnlyList<SvgFile> Files, bool IsFlipBook = false);
