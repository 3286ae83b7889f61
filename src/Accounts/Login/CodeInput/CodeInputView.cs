using System.Text;

namespace Quillfen.AccountServices.InputCode;

/// <summary>A short code, typed into an unseen field and shown in a row of boxes. Its owner puts the parts in their places.</summary>
public sealed class CodeInputView : Component
{
    public readonly SceneObject codeItemContainer = Row().Named("Code").Gap(0);
    public readonly Button focusArea = new() { TakesFocus = false }, validateButton = new() { Interactable = false };
    public readonly View spinner = new();
    public bool isCodeCaseSensitive, useSpinner;

    readonly int codeSize;
    readonly TextField codeInput;
    readonly List<CodeInputItemView> items = [];
    string code = "";
    bool isFocused, awaitsFocus;

    public CodeInputView(int codeSize = 5)
    {
        ArgumentOutOfRangeException.ThrowIfLessThan(codeSize, 1);
        this.codeSize = codeSize;
        codeInput = new() { CharacterLimit = codeSize, Accepts = static character => character.IsBmp && !Rune.IsWhiteSpace(character) };
        codeItemContainer.With(new Hitbox(), codeInput);
        while (items.Count < codeSize)
            items.Add(CodeInputItemView.In(codeItemContainer));
    }

    public event Action? OnFocusIn, OnFocusOut;
    public event Action<string>? OnValidateInputCode;

    public string Code { get => code; set => codeInput.Text = value; }

    CodeInputItemView Cursor => items[Math.Min(code.Length, codeSize - 1)];

    protected override void OnStarted()
    {
        codeInput.Changed.Subscribe(this, OnValueChanged);
        codeInput.Submitted.Subscribe(this, _ => (validateButton.Interactable ? validateButton : focusArea).Click());
        validateButton.Clicked.Subscribe(this, _ => OnValidateButtonClicked());
        focusArea.Clicked.Subscribe(this, _ => OnFocusAreaClicked());
    }

    protected override void OnFrame()
    {
        if (awaitsFocus && World.Controls.IsInReach(codeInput))
            OnFocusAreaClicked();
        // A caret or a selection would be unseen here, so every key writes or erases at the end.
        if (codeInput.IsFocused)
            codeInput.MoveCaretToEnd();
        if (codeInput.IsFocused == isFocused)
            return;
        isFocused = codeInput.IsFocused;
        if (isFocused)
            FocusIn();
        else
            FocusOut();
    }

    /// <summary>Empties the boxes. The child can type at once, without a click first.</summary>
    public void Reinitialize()
    {
        Code = "";
        spinner.SetVisible(false);
        (validateButton.Owner.Active, isFocused, awaitsFocus) = (true, false, true);
        FocusOut();
    }

    void OnFocusAreaClicked()
    {
        awaitsFocus = false;
        codeInput.Focus();
    }

    void FocusIn()
    {
        OnFocusIn?.Invoke();
        Cursor.Select();
    }

    void FocusOut()
    {
        OnFocusOut?.Invoke();
        Cursor.Deselect();
    }

    // Not by the rules of the device's language: a Turkish i would not become the I of the code.
    void OnValueChanged(string text)
    {
        Cursor.Deselect();
        code = isCodeCaseSensitive ? text : text.ToUpperInvariant();
        foreach (var (place, item) in items.Index())
            if (place >= code.Length)
                item.Empty();
            else if (item.Content != code[place])
                item.Fulfill(code[place]);
        Cursor.Select();
        validateButton.Interactable = code.Length == codeSize;
    }

    void OnValidateButtonClicked()
    {
        if (useSpinner)
        {
            spinner.SetVisible(true);
            validateButton.Owner.Active = false;
        }
        OnValidateInputCode?.Invoke(code);
    }
}
