/*
 * Shows the text of a key by being its own localizer: Bind lists the private Format as a localized
 * field, a pass writes the translation into it, and its setter updates the label. New arguments
 * only rewrite the label.
 */
using System.Globalization;
using Quillfen.Tallyvale;

namespace Vexo.Glocalization;

/// <summary>The words of a widget by their key: <c>Widgets.Button(new LocalizedText("Quillfen.Ok"), Close)</c>.</summary>
public sealed class LocalizedText(string key, params object[] arguments) : Localizer
{
    public Label Label { get; } = new();

    public string Key
    {
        get;
        set
        {
            field = value;
            if (LocalizedFields.Count > 0)
                Bind();
        }
    } = key;

    /// <summary>Take the places {0}, {1} and so on, in every language.</summary>
    public object[] Arguments
    {
        get;
        set
        {
            field = value;
            Write();
        }
    } = arguments;

    string Format
    {
        get;
        set
        {
            field = value;
            // Localize sets Locale before it writes the fields, so this is already the new
            // language's font.
            Label.Font = Locale?.Font;
            Write();
        }
    } = "";

    public static implicit operator Caption(LocalizedText text) => new(text.Label, text);

    protected override void OnCreated()
    {
        base.OnCreated();
        Bind();
    }

    void Bind()
    {
        RemoveField(this, nameof(Format));
        AddField(this, nameof(Format), Key);
        Refresh();
    }

    /// <summary>
    /// Without arguments, braces stay as they are. With 3 and 10, "{0} of {1}" becomes "3 of 10".
    /// </summary>
    void Write() => Label.Text = Arguments.Length == 0 ? Format : string.Format(CultureInfo.InvariantCulture, Format, Arguments);
}
