namespace Quillfen.AccountServices;

/// <summary>The book of thanks: who made what the game is built with, and on which terms.</summary>
public sealed class LegalInfoViewer : View
{
    readonly LegalInformation legalInformation;
    readonly CanvasPager canvasPager;
    readonly Label page = new();
    readonly ScrollArea area = new();

    public LegalInfoViewer(LegalInformation legalInformation) => (this.legalInformation, canvasPager) = (legalInformation, new(page));

    public string Header
    {
        get;
        set
        {
            field = value;
            Refresh();
        }
    } = "";

    public SceneObject Build() => Sheet.Around(this,
        Dialog(new LocalizedText("Quillfen.LegalInformation.Title"), 11.8f,
            List(area, Column(Paragraph(page, 0.28f, alignment: TextAlignment.Left).Margin(0.14f))).With(canvasPager),
            new CanvasPagerView(canvasPager).Build()
        ).High(9.3f)
    ).Named("Legal").With(new Localizer(new LocalizedComponentField(this, nameof(Header), "Quillfen.LegalInformation.Header")));

    protected override void OnStarted()
    {
        base.OnStarted();
        canvasPager.onNewPage += RefreshLayout;
    }

    protected override void OnDestroyed() => canvasPager.onNewPage -= RefreshLayout;

    public void Refresh()
    {
        page.Font = LegacyLocalizationManager.Font;
        canvasPager.InitializeContent(legalInformation.GetLegalInfoContent(Header));
    }

    void RefreshLayout(CanvasPager pager)
    {
        World.Layouts.Update();
        area.JumpTo(0);
    }
}
