namespace Zumlo.Family;

/// <summary>The words of a family's widget by their key: <c>Button(okButton, new LocalizeText("ok"))</c>.</summary>
public class LocalizeText(string key = "", params object?[] arguments) : Component
{
    public List<object?> m_FormatArguments = [.. arguments];

    LocalizedString m_StringReference = new(key);
    Label? text;
    bool isListening;

    public Label Text => text ??= Get<Label>() ?? throw new InvalidOperationException($"{Owner} has no {nameof(Label)} to write on.");

    public LocalizedString StringReference
    {
        get => m_StringReference;
        set
        {
            m_StringReference.StringChanged -= UpdateString;
            m_StringReference = value;
            if (isListening)
                OnEnabled();
        }
    }

    public static implicit operator Caption(LocalizeText words) => new(words.text ??= new(), words);

    protected override void OnEnabled()
    {
        isListening = true;
        if (m_FormatArguments.Count > 0)
            m_StringReference.Arguments = [.. m_FormatArguments];
        m_StringReference.StringChanged += UpdateString;
    }

    protected override void OnDisabled()
    {
        isListening = false;
        m_StringReference.StringChanged -= UpdateString;
    }

    public virtual void UpdateString(string value)
    {
        Text.Font = FamilyLook.Font;
        Text.Text = value;
    }

    public void UpdateArgument(object? argument)
    {
        m_FormatArguments = [argument];
        m_StringReference.Arguments = [argument];
        m_StringReference.RefreshString();
    }
}
