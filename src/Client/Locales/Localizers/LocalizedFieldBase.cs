using System.Collections;
using System.Reflection;
using Vexo.Core;

namespace Vexo.Glocalization;

public enum LocalizedFieldMemberType { None = 0, Field = 1, Property = 2 }

public enum LocalizableType
{
    /// <summary>The member takes a resource.</summary>
    BuiltIn = 0,

    /// <summary>The member holds an <see cref="ILocalizable"/>, whose own fields take them.</summary>
    Custom = 1,
}

/// <summary>A member of an object, by name, and the key of what belongs into it.</summary>
public class LocalizedFieldBase<T>(string name, string key = "") where T : class
{
    public string Name => name;
    public string Key => key;

    /// <summary>The object that has the member. Setting another one looks the member up.</summary>
    public T? Container
    {
        get;
        set
        {
            if (EqualityComparer<T>.Default.Equals(field, value))
                return;
            field = value;
            Resolve();
        }
    }

    public FieldInfo? FieldInfo { get; private set; }
    public PropertyInfo? PropertyInfo { get; private set; }
    public LocalizableType LocalizableMode { get; private set; }

    /// <summary>Whether the member holds a list of localizable objects.</summary>
    public bool IsEnumerable { get; private set; }

    public LocalizedFieldMemberType MemberType =>
        FieldInfo != null ? LocalizedFieldMemberType.Field : PropertyInfo != null ? LocalizedFieldMemberType.Property : LocalizedFieldMemberType.None;

    public Type? FieldType => FieldInfo?.FieldType ?? PropertyInfo?.PropertyType;
    public bool Initialized => MemberType != LocalizedFieldMemberType.None;
    public ILocalizable? LocalizableValue => GetValue() as ILocalizable;

    /// <summary>Whether the private members of the container's direct parent class count too.</summary>
    protected virtual bool SeesParent => false;

    IEnumerable<ILocalizable> Nested =>
        IsEnumerable ? (GetValue() as IEnumerable)?.OfType<ILocalizable>() ?? []
        : LocalizableMode == LocalizableType.Custom && LocalizableValue is { } one ? [one]
        : [];

    public object? GetValue() => FieldInfo != null ? FieldInfo.GetValue(Container) : (PropertyInfo ?? throw Unresolved()).GetValue(Container);

    public void SetValue(object? value)
    {
        if (FieldInfo != null)
            FieldInfo.SetValue(Container, value);
        else
            (PropertyInfo ?? throw Unresolved()).SetValue(Container, value);
    }

    /// <summary>Writes the resource of a locale into the member, or into the objects that it holds.</summary>
    internal void Localize(Glocale locale, LocalizationManager localizationManager)
    {
        if (LocalizableMode == LocalizableType.BuiltIn && !IsEnumerable)
            SetValue(localizationManager.GetObject(FieldType ?? throw Unresolved(), Key, locale));
        // Objects that joined a list since the last pass have not met their members yet.
        InitializeNested();
        foreach (var inner in Nested.SelectMany(static nested => nested.LocalizedFields))
            inner.Localize(locale, localizationManager);
    }

    protected void Resolve()
    {
        if (Container?.GetType() is not { } type)
            return;
        FieldInfo = type.GetField(Name, GlocalizationUtils.AnyInstanceMember, SeesParent, type.BaseType);
        PropertyInfo = FieldInfo != null ? null : type.GetProperty(Name, GlocalizationUtils.AnyInstanceMember, SeesParent, type.BaseType);
        LocalizableMode = FieldType != null && GlocalizationUtils.Implements(FieldType, typeof(ILocalizable)) ? LocalizableType.Custom : LocalizableType.BuiltIn;
        IsEnumerable = FieldType != null && LocalizableMode == LocalizableType.BuiltIn && GlocalizationUtils.IsEnumerableLocalizable(FieldType);
        InitializeNested();
    }

    protected void InitializeNested()
    {
        foreach (var nested in Nested)
            foreach (var inner in nested.LocalizedFields)
                inner.InitializeHierarchy(nested);
    }

    static InvalidOperationException Unresolved() => new("Impossible to set a value: the field was not properly initialized");
}

/// <summary>A localized member of a component.</summary>
public sealed class LocalizedComponentField : LocalizedFieldBase<Component>
{
    public LocalizedComponentField(Component? container, string name, string key = "") : base(name, key) => Container = container;

    public void Initialize() => Resolve();
}

/// <summary>A localized member of a plain object.</summary>
public sealed class LocalizedField(string name, string key = "") : LocalizedFieldBase<ILocalizable>(name, key)
{
    public LocalizedField(ILocalizable container, string name, string key) : this(name, key) => InitializeSelf(container);

    public bool IsInitialized => Initialized;

    protected override bool SeesParent => true;

    public void InitializeSelf(ILocalizable container) => Container = container;

    public void InitializeHierarchy(ILocalizable container)
    {
        if (!IsInitialized)
            InitializeSelf(container);
        if (!IsInitialized)
            throw new InvalidOperationException($"The field with name {Name} cannot be found in Localizable object {container}");
        InitializeNested();
    }

    public override string ToString() => $"{Name} {GetType().FullName}";
}
