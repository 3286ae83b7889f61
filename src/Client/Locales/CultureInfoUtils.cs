using System.Globalization;

namespace Vexo.Glocalization;

/// <summary>The cultures that the system knows. Nothing in the game uses this file.</summary>
public static class CultureInfoUtils
{
    static readonly CultureInfo[] specific = [.. CultureInfo.GetCultures(CultureTypes.SpecificCultures).OrderBy(static culture => culture.Name, StringComparer.Ordinal)];

    public static IReadOnlyList<string> AvailableSpecificCultureNames { get; } = Array.ConvertAll(specific, static culture => culture.Name);

    /// <summary>In the order of <see cref="AvailableSpecificCultureNames"/>.</summary>
    public static IReadOnlyList<string> AvailableSpecificCultureDisplayNames { get; } = Array.ConvertAll(specific, static culture => culture.DisplayName);

    public static IReadOnlyList<string> AvailableNeutralCultureNames { get; } =
        Array.ConvertAll(CultureInfo.GetCultures(CultureTypes.NeutralCultures), static culture => culture.Name);
}

/// <summary>Marks a setting that holds the name of a culture.</summary>
[AttributeUsage(AttributeTargets.Field | AttributeTargets.Property)]
public sealed class CultureInfoAttribute : Attribute;
