namespace Quillfen.Engine;

/// <summary>
/// The files that one picture is drawn from, as paths that can be opened:
/// layers from back to front, or the frames of a flip-book in order of time. Empty: there is nothing to see.
/// </summary>
public sealed record PictureFiles(IReadOnlyList<string> Files, bool IsFlipBook = false);
