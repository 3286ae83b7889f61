/*
 * Shows one button per language and reports the culture of the one that is chosen. The children of
 * the container are the only record of the entries: adding copies the template into it, and
 * finding, removing and clearing search it anew. The public parts must be set before the menu
 * starts, since OnStarted throws if one is missing.
 */
using Quillfen.Tallyvale;

namespace Vexo.Glocalization;

/// <summary>The window of the languages: every child of its container is the button of one.</summary>
public sealed class LocaleSelectionMenu : View, ILocaleSelectionMenu
{
    public Template? localeSelectionButtonTemplate;
    public TextMesh? titleText;
    public SceneObject? container;
    public Button? closeButton;

    public event LocaleEvent? onLocaleSelected;

    public bool CloseOnLocaleSelection { get; set; } = true;

    public string Title
    {
        get;
        set
        {
            field = value;
            titleText?.Text = value;
        }
    } = "";

    /// <summary>
    /// Children without such a button are left out, and a menu without a container counts as empty.
    /// </summary>
    public IEnumerable<LocaleSelectionMenuButton> LocaleSelectionMenuButtons =>
        container?.Children.Select(static child => child.Get<LocaleSelectionMenuButton>()).OfType<LocaleSelectionMenuButton>() ?? [];

    protected override void OnCreated() => ClearLocaleSelectionButtons();

    protected override void OnStarted()
    {
        base.OnStarted();
        Required(localeSelectionButtonTemplate);
        Required(titleText);
        Required(container);
        Required(closeButton, "close button").Clicked.Subscribe(this, _ => SetVisible(false));
    }

    public void AddLocaleSelectionButton(string cultureName, string label, string? flag)
    {
        if (ContainsLocaleSelectionButton(cultureName))
            throw new ArgumentException($"The menu already contains a button for culture {cultureName}");
        // The copy is placed in the container first, which already makes it an entry; its culture,
        // set next, is what Find goes by.
        var button = Required(Required(localeSelectionButtonTemplate).Copy(Required(container)).Get<LocaleSelectionMenuButton>(), nameof(LocaleSelectionMenuButton));
        (button.CultureName, button.Label, button.Flag) = (cultureName, label, flag);
        button.onLocaleSelected += OnLocaleSelected;
    }

    public bool ContainsLocaleSelectionButton(string cultureName) => Find(cultureName) != null;

    // At once, so that the same culture can be added again in this frame.
    public void RemoveLocaleSelectionButton(string cultureName) =>
        (Find(cultureName) ?? throw new ArgumentException($"The menu does not contain a button for culture {cultureName}")).Owner.DestroyNow();

    public void ClearLocaleSelectionButtons()
    {
        // Walks a copy, because destroying a button changes the children being read.
        foreach (var button in LocaleSelectionMenuButtons.ToArray())
            button.Owner.DestroyNow();
    }

    /// <summary>
    /// The comparison is exact, so de-AT and de-at are two different entries.
    /// </summary>
    LocaleSelectionMenuButton? Find(string cultureName) => LocaleSelectionMenuButtons.FirstOrDefault(button => button.CultureName == cultureName);

    void OnLocaleSelected(string cultureName)
    {
        // Listeners are told before the menu hides, so they run while it is still open.
        onLocaleSelected?.Invoke(cultureName);
        if (CloseOnLocaleSelection)
            SetVisible(false);
    }

    /// <summary>
    /// Unless a name is given, the compiler fills in the argument's own text: a missing titleText
    /// is reported as "titleText".
    /// </summary>
    static T Required<T>(T? part, [System.Runtime.CompilerServices.CallerArgumentExpression(nameof(part))] string name = "") where T : class =>
        part ?? throw new InvalidOperationException($"Missing {name} mantadatory field");
}
