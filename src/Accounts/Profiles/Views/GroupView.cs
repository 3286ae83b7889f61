namespace Quillfen.AccountServices;

/// <summary>The name of one class.</summary>
/// <param name="classText">Shows it.</param>
/// <param name="tag">Is tinted, always the same for the same class.</param>
public sealed class GroupView(Label classText, Visual? tag = null) : View
{
    const string Tints = "FFD98A B9DCFA F7BBD6 C6E9A6 D8C6F5 A9E8DC";

    public bool refreshOnStart;

    ProfileViewData.Group? groupViewData;

    public ProfileViewData.Group? GroupViewData
    {
        get => groupViewData;
        set
        {
            if (value == groupViewData)
                return;
            groupViewData = value;
            Refresh();
        }
    }

    public Rect RectTransform => field ??= Get<Rect>()!;

    /// <summary>A small luggage tag, as they hang in the rows of a list.</summary>
    public static GroupView Build()
    {
        var (text, tag) = (new Label { Shortens = true }, new Panel("family/profiles/class-label", new(26, 24, 26, 24)));
        var view = new GroupView(text, tag);
        Stack(Text(text, 0.25f)).Named("Class").With(tag, view).Pad(new(0.34f, 0, 0.2f, 0.02f)).High(0.5f).Align(0, 0.5f);
        return view;
    }

    protected override void OnStarted()
    {
        base.OnStarted();
        if (refreshOnStart)
            Refresh();
    }

    public void Refresh()
    {
        classText.Text = groupViewData?.ShownName ?? "";
        var tints = Tints.Split(' ');
        tag?.Colour = Colour.FromHex(tints[(groupViewData?.id ?? "").Sum(static letter => letter) % tints.Length]);
    }
}
