namespace Vexo.Persistence;

/// <summary>
/// The values that a stored field may have, both ends included: of a number, of an enum by its number, of a span of time in seconds,
/// or of each of these in a list.
/// </summary>
[AttributeUsage(AttributeTargets.Field)]
public sealed class WithinAttribute(double least, double most) : Attribute
{
    /// <summary>The greatest whole number of a field that names no range: twenty of them can be added.</summary>
    public const int MostCount = 99_999_999;

    /// <summary>Thousands of years, and still far from the end of a long.</summary>
    const double MostTicks = 3e18;

    // A time can lie a little below zero: clocks get set back.
    static readonly WithinAttribute counts = new(0, MostCount), ticks = new(-TimeSpan.TicksPerMinute, MostTicks),
        spans = new(-TimeSpan.SecondsPerMinute, MostTicks / TimeSpan.TicksPerSecond), years = new(1900, 3000);

    /// <summary>Whether a stored value makes sense. Without a range of its own it has that of its type.</summary>
    internal static bool Allows(WithinAttribute? range, object value) => value switch
    {
        Enum choice => Enum.IsDefined(choice.GetType(), choice) && range?.Holds(Convert.ToInt64(choice, null)) != false,
        int count => (range ?? counts).Holds(count),
        long or float or double => (range ?? ticks).Holds(Convert.ToDouble(value, null)),
        TimeSpan span => (range ?? spans).Holds(span.TotalSeconds),
        DateTime date => date == default || years.Holds(date.Year),
        _ => true,
    };

    bool Holds(double value) => value >= least && value <= most;
}
