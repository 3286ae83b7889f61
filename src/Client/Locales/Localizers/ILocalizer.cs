namespace Vexo.Glocalization;

/// <summary>A plain object that names the members which it wants localized.</summary>
public interface ILocalizable
{
    IEnumerable<LocalizedField> LocalizedFields { get; }
}

/// <summary>Writes the resources of a locale into something.</summary>
public interface ILocalizer
{
    void Initialize();
    void Localize(Glocale locale, LocalizationManager localizationManager, bool force);
}

/// <summary>A component beside a localizer that wants to know of its passes.</summary>
public interface ILocalizerCallbackReceiver
{
    void OnBeforeLocalize(Glocale locale, Localizer localizer, LocalizationManager localizationManager);
    void OnAfterLocalize(Glocale locale, Localizer localizer, LocalizationManager localizationManager);
}

/// <summary>Looks after all components of one class while they are localized.</summary>
public interface IComponentLocalizer
{
    Type ComponentType { get; }
    void BeforeLocalize(ILocalizer localizer, Component component);
    void AfterLocalize(ILocalizer localizer, Component component);
}
