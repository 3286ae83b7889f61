/*
 * Groups resources of one type and describes how a plain file becomes such a group. Readers take
 * the resources typed through Localizations or untyped by enumeration, both over the same list. A
 * parser names the resource type, file ending and format it handles, and Parse turns a path into a
 * bundle.
 */
using System.Collections;
using Vexo.Core;

namespace Vexo.Glocalization;

/// <summary>Resources of one type and one locale that are loaded together.</summary>
public interface ILocalizationBundle : IEnumerable<ILocalization>
{
    Type LocalizationType { get; }
}

public interface ILocalizationBundle<out T> : ILocalizationBundle, IEngineObject where T : class
{
    IEnumerable<ILocalization<T>> Localizations { get; }
}

public abstract class LocalizationBundle : IEngineObject
{
    public string Name { get; init; } = "";
}

public abstract class LocalizationBundle<T> : LocalizationBundle, ILocalizationBundle<T> where T : class
{
    /// <summary>
    /// Readers get this very list and no copy, so a later change also alters what a type manager
    /// takes out when it removes the bundle.
    /// </summary>
    public readonly List<Localization<T>> localizations = [];

    public Type LocalizationType => typeof(T);
    public IEnumerable<ILocalization<T>> Localizations => localizations;

    public IEnumerator<ILocalization> GetEnumerator() => Localizations.GetEnumerator();
    IEnumerator IEnumerable.GetEnumerator() => GetEnumerator();
}

/// <summary>Makes a plain file into a bundle.</summary>
public interface ILocalizationBundleParser
{
    Type LocalizationType { get; }

    /// <summary>What the file is read as.</summary>
    Type ExternalBundleType { get; }

    /// <summary>Without the dot.</summary>
    string ExternalBundleExtension { get; }
    string ExternalBundleFormat { get; }

    ILocalizationBundle Parse(string bundlePath);
}

public interface ILocalizationBundleParser<out T> : ILocalizationBundleParser where T : class
{
    ILocalizationBundle<T>? ParseGeneric(string bundlePath);
}
