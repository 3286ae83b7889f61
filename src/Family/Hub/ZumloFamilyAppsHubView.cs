/*
 * Ties the list of apps to the wheel of islands. The controller hands its items to the view, which
 * makes one carousel cell for each and gives that cell to the item's island to follow. Taps land
 * on the cells: they either scroll the carousel or go on to OpenApp. Closing, by the back button
 * or by choosing the running app, raises onClose, and the controller answers by entering the game.
 */
namespace Zumlo.Family;

/// <summary>An app with its island.</summary>
public sealed class AppHubItem(RadialCarouselItem island) : AppItem
{
    public readonly RadialCarouselItem wheelItem = island;

    public bool IsRunningApp => CurrentPlatformUri == AppInfoUtility.GetBundleId();
}

/// <summary>Fills the hub with its apps, and enters the game when the hub closes.</summary>
public sealed class ZumloFamilyAppsHubController(ZumloFamilyManager manager, ZumloFamilyAppsHubView view, List<AppHubItem> items) : Component
{
    protected override void OnStarted()
    {
        view.Initialize(items);
        view.onClose += OnClose;
    }

    /// <summary>
    /// The view's event would otherwise keep calling a controller that is gone.
    /// </summary>
    protected override void OnDestroyed() => view.onClose -= OnClose;

    void OnClose() => manager.GoToGame();
}

/// <summary>The unseen carousel that turns the wheel. A tap brings an app to the middle, and a tap on the middle one opens it.</summary>
public sealed class ZumloFamilyAppsHubView(ZumloFamilyManager zumlo, ScrollArea linearCarousel) : Component
{
    const float CellWidth = 6.5f, margin = 1.75f;

    public readonly Button goBackButton = new();

    List<AppHubItem> itemData = [];

    public event Action? onClose;

    protected override void OnStarted()
    {
        goBackButton.Clicked.Subscribe(this, _ => Close());
        zumlo.Analytics.LogEvent("Reach AppsHub");
    }

    // The arrow keys turn the wheel too.
    protected override void OnFrame()
    {
        // Focus is taken only when nobody has it and no modal is open, so a dialog keeps its keys.
        if (World.Controls.Focused == null && World.Modals.Top == null)
            linearCarousel.Focus();
    }

    public void Initialize(IReadOnlyList<AppHubItem> items)
    {
        var own = items.FirstOrDefault(static item => item.IsRunningApp);
        // False sorts before true and the sort is stable: A, own, B becomes own, A, B. If no item
        // is the running app, own is null and the order stays.
        itemData = [.. items.OrderBy(item => item != own)];
        foreach (var (i, item) in itemData.Index())
        {
            var cell = carouselCellTemplate(item).Named($"item_{i}");
            linearCarousel.Content.Owner.Add(cell);
            // The running app counts as installed without asking the checker. The cell must exist
            // by now, as the island reads its position each frame.
            item.wheelItem.Initialize(cell, item == own || AppInstalledChecker.IsAppInstalled(item.AppInstalledComparisonString));
        }
    }

    /// <summary>
    /// The cell itself shows nothing, so its button tints the island's play button instead.
    /// </summary>
    SceneObject carouselCellTemplate(AppHubItem item) =>
        Stack().With(new CellButton(() => OnItemClicked(item)) { Face = item.wheelItem.ButtonTarget }).Wide(CellWidth).Margin(new(margin, 0));

    void OnItemClicked(AppHubItem item)
    {
        var cell = item.wheelItem.LinearCarouselReferenceItem!;
        // Only the cell nearest the middle opens its app. Any other tap just brings that cell
        // there, and a second tap is needed.
        if (cell != linearCarousel.Closest)
            linearCarousel.SnapTo(cell);
        else
            zumlo.OpenApp(item, Close, useParentGate: true);
    }

    void Close() => onClose?.Invoke();

    sealed class CellButton(Action click) : Button(click)
    {
        static readonly Colour pressed = Colour.FromHex("D8C8C8");

        protected override void Show() => Face?.Colour = IsPressed ? pressed : Colour.White;
    }
}
