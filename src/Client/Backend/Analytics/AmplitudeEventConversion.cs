/*
 * Converts analytics events to a form made of plain fields and lists of text, and back again.
 * ToUnsentEvent writes each property through CreateAmplitudePropertyString, and ToAmplitudeEvent
 * reads them with Read, which parses each text and builds a dictionary. Both directions use the
 * same type list and the invariant culture, so numbers survive a change of the device's language.
 */
using System.Globalization;

namespace Quillfen.Tallyvale;

/// <summary>An event as it is stored. The app's file holds no dictionaries, so each property is a text: "key;type;value".</summary>
public sealed class UnsentEvent
{
    public string? eventType;
    public long date;
    public AmplitudeGeneralUserProperties generalUserProperties;
    public List<string>? eventProperties, userProperties;
}

/// <summary>Turns events into their stored form, and back.</summary>
public static class AmplitudeEventConversion
{
    /// <summary>What keeps its type; all else is stored as text.</summary>
    static readonly Type[] keptTypes = [typeof(int), typeof(bool), typeof(float), typeof(long), typeof(double)];

    public static UnsentEvent ToUnsentEvent(this AmplitudeEvent happened) => new()
    {
        eventType = happened.EventType,
        date = happened.Time,
        generalUserProperties = happened.GeneralUserProperties,
        eventProperties = [.. (happened.EventProperties ?? []).Select(CreateAmplitudePropertyString)],
        userProperties = [.. happened.CustomUserProperties.Select(CreateAmplitudePropertyString)],
    };

    public static AmplitudeEvent ToAmplitudeEvent(this UnsentEvent stored)
    {
        var user = new AmplitudeUserState { GeneralUserProperties = stored.generalUserProperties, CustomUserProperties = Read(stored.userProperties) };
        return new(stored.eventType, Read(stored.eventProperties), user, stored.date);
    }

    /// <summary>
    /// A pair "level" and 3 becomes "level;System.Int32;3". A null value is stored as the text
    /// "null" and comes back as that text. The key must hold no semicolon, since the first one ends
    /// it.
    /// </summary>
    public static string CreateAmplitudePropertyString(KeyValuePair<string, object> pair)
    {
        var type = Array.Find(keptTypes, kept => kept.IsInstanceOfType(pair.Value)) ?? typeof(string);
        return string.Create(CultureInfo.InvariantCulture, $"{pair.Key};{type.FullName};{pair.Value ?? "null"}");
    }

    /// <exception cref="FormatException">The text is damaged.</exception>
    public static KeyValuePair<string, object> CreateAmplitudePropertyKeyValuePair(string? text)
    {
        // The limit of three leaves later semicolons in the value: "note;System.String;a;b" gives
        // the value "a;b".
        if (text?.Split(';', 3) is not [var key, var tag, var value])
            throw new FormatException("A stored property has three pieces.");
        return new(key, Convert.ChangeType(value, Array.Find(keptTypes, kept => kept.FullName == tag) ?? typeof(string), CultureInfo.InvariantCulture));
    }

    /// <summary>
    /// A missing list gives an empty dictionary, and a key that occurs twice throws an
    /// ArgumentException.
    /// </summary>
    static Dictionary<string, object> Read(List<string>? texts) => (texts ?? []).Select(CreateAmplitudePropertyKeyValuePair).ToDictionary();
}
