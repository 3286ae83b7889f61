using Autofac;

namespace Vexo.Glocalization;

/// <summary>Keeps members of the components beside it in the language of the screens, as long as it is enabled.</summary>
public class Localizer(params LocalizedComponentField[] fields) : Component, ILocalizer
{
    readonly List<LocalizedComponentField> localizedFields = [.. fields];
    ILocalizerCallbackReceiver[] receivers = [];
    LocalizerManager? localizerManager;

    /// <summary>The locale of its last pass.</summary>
    public Glocale? Locale { get; set; }

    public IReadOnlyList<LocalizedComponentField> LocalizedFields => localizedFields;

    // Every label has a localizer: were the manager handed to each, every widget would have to pass it on.
    LocalizerManager Manager => localizerManager ??= Owner.Scene.Scope.Resolve<LocalizerManager>();

    protected override void OnCreated() => receivers = [.. Owner.Components.OfType<ILocalizerCallbackReceiver>()];
    protected override void OnEnabled() => Manager.Register(this);
    protected override void OnDisabled() => localizerManager?.Unregister(this);

    /// <summary>Names another manager than that of its scene.</summary>
    public void Initialize(LocalizerManager localizerManager)
    {
        this.localizerManager = localizerManager;
        Initialize();
    }

    public virtual void Initialize()
    {
        foreach (var field in localizedFields)
            field.Initialize();
    }

    /// <summary>A missing key ends the pass.</summary>
    public virtual void Localize(Glocale locale, LocalizationManager localizationManager, bool force)
    {
        if (locale == Locale && !force)
            return;
        Locale = locale;
        foreach (var receiver in receivers)
            receiver.OnBeforeLocalize(locale, this, localizationManager);
        foreach (var field in localizedFields)
            field.Localize(locale, localizationManager);
        foreach (var receiver in receivers)
            receiver.OnAfterLocalize(locale, this, localizationManager);
    }

    public void Localize(ILocalizable localizable) => Localize(Locale ?? throw new InvalidOperationException($"{this} has had no pass yet. Name a locale."), localizable);

    public void Localize(Glocale locale, ILocalizable localizable)
    {
        Manager.Initialize(localizable);
        Manager.Localize(locale, localizable);
    }

    /// <summary>After its fields have changed: one more pass, now or when it is next enabled.</summary>
    protected void Refresh()
    {
        if (Locale is not { } locale)
            return;
        Locale = null;
        if (Enabled && Owner.IsActiveInScene)
            Manager.UpdateLocalizer(locale, this, force: true);
    }

    public LocalizedComponentField GetField(int index) => localizedFields[index];

    public void AddField(Component component, string fieldName, string key = "")
    {
        if (component.Owner == Owner)
            localizedFields.Add(new(component, fieldName, key));
        else
            Log.Error($"The component {component.GetType().Name} is not contained by the same game object {Owner.Name} as Localizable component");
    }

    public void RemoveField(Component component, string fieldName)
    {
        if (localizedFields.Find(field => field.Container == component && field.Name == fieldName) is { } found)
            localizedFields.Remove(found);
    }
}
