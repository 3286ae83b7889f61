using System.Globalization;

namespace Quillfen.AccountServices;

/// <summary>Shows a text that is too long for one label, a page at a time.</summary>
public sealed class CanvasPager(Label textContainer, int maxCharacterPage = 1500) : Component
{
    string[] pages = [];

    public event Action<CanvasPager>? onNewTextContent, onNewPage;

    public int CurrentPageIndex { get; private set; }
    public int PagesCount => pages.Length;

    public void InitializeContent(string content)
    {
        pages = [.. content.Chunk(maxCharacterPage).Select(static page => new string(page))];
        onNewTextContent?.Invoke(this);
        SetPage(0);
    }

    public void SetPage(int index)
    {
        CurrentPageIndex = Math.Min(Math.Max(index, 0), PagesCount - 1);
        if (CurrentPageIndex != index || PagesCount == 0)
            return;
        textContainer.Text = pages[index];
        onNewPage?.Invoke(this);
    }
}

/// <summary>Turns the pages, and is there only when there are several.</summary>
public sealed class CanvasPagerView(CanvasPager canvasPager) : View
{
    readonly Label pageIndex = new();

    public SceneObject Build() => Row(
        Pager(new(() => IncrementPage(-1)), forward: false).Spoken("Quillfen.Spoken.Previous"),
        Paragraph(pageIndex).Wide(2),
        Pager(new(() => IncrementPage(1)), forward: true).Spoken("Quillfen.Spoken.Next")
    ).Named("Pager").With(this);

    protected override void OnCreated()
    {
        canvasPager.onNewPage += RefreshIndexView;
        canvasPager.onNewTextContent += RefreshIndexView;
    }

    protected override void OnStarted()
    {
        base.OnStarted();
        RefreshIndexView(canvasPager);
    }

    protected override void OnDestroyed()
    {
        canvasPager.onNewPage -= RefreshIndexView;
        canvasPager.onNewTextContent -= RefreshIndexView;
    }

    public void IncrementPage(int step) => canvasPager.SetPage(canvasPager.CurrentPageIndex + step);

    void RefreshIndexView(CanvasPager pager)
    {
        pageIndex.Text = string.Create(CultureInfo.InvariantCulture, $"{pager.CurrentPageIndex + 1} / {pager.PagesCount}");
        Owner.Active = pager.PagesCount > 1;
    }
}
