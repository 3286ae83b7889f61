using Newtonsoft.Json;

namespace Quillfen.Tallyvale;

/// <summary>The form in which digits to trace and clean digits are kept: a list of strokes, each a list of points.</summary>
static class StrokeFile
{
    /// <summary>Nothing, and a line in the log, when the resource is missing or damaged.</summary>
    public static List<List<TPoint>>? Read<TPoint>(string path) where TPoint : class
    {
        if (World.Current.Resources.Text(path) is not { } text)
            return null;
        try
        {
            var strokes = JsonConvert.DeserializeObject<List<List<TPoint>>>(text);
            return strokes != null && strokes.TrueForAll(static stroke => stroke != null && stroke.TrueForAll(static point => point != null))
                ? strokes
                : throw new JsonException("A stroke or a point is missing.");
        }
        catch (JsonException e)
        {
            Log.Error($"The strokes \"{path}\" cannot be read: {e.Message}");
            return null;
        }
    }
}
