namespace Quillfen.Tallyvale;

/// <summary>The sign of waiting. It stays until all who asked for it have let it go.</summary>
public class SpinnerView : View
{
    readonly List<object> sources = [];

    public IReadOnlyList<object> Sources => sources;

    public void SetVisible(bool visible, object source)
    {
        if (!visible)
            sources.Remove(source);
        else if (!sources.Contains(source))
            sources.Add(source);
        if (visible || sources.Count == 0)
            SetVisible(visible);
    }
}
