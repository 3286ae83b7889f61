using System.Globalization;

namespace Quillfen.AccountServices.TeacherAccess;

/// <summary>Ten keys and a row of chalk lines. The digits of the real keyboard count as well.</summary>
public sealed class CodeInputView : View
{
    const int NoCode = -1, characterLimit = 5;

    public static readonly Colour Chalk = Colour.FromHex("EAF6E4");

    static readonly string[] digitPictures = ["0", "1", "2quad", "3", "4quad", "5", "6", "7bis", "8", "9"];

    readonly InputFieldWithoutKeyboard input = new();
    readonly Image[] digits = [.. Enumerable.Range(0, characterLimit).Select(static _ => new Image(null) { Colour = Chalk })];
    readonly SceneObject keyContainer = new("Keys", scale: 1.1f) { new Rect() };
    readonly Button delete = new();

    public event Action<int>? OnCodeChanged;
    public event Action? OnCodeValidated;

    /// <summary>Enter was pressed.</summary>
    public event Action? OnCodeEntered;

    /// <summary>Another digit was typed, and has no place.</summary>
    public event Action? OnFull;

    /// <summary>The code that is expected, if the keypad is to know it.</summary>
    public int Code { get; set; } = NoCode;

    public int CodeInput => input.Text == "" ? 0 : int.Parse(input.Text, CultureInfo.InvariantCulture);

    public SceneObject Build() => Stack(
        Stack(digits.Select(static (digit, i) => Stack(
            Picture("family/teacher/teacher-digit").At(0, -0.46f),
            Picture(digit).Sized(0.85f, 1.05f).At(0, 0.12f)).At(-1.76f + 0.88f * i, 2.22f))).Named("Digits").With(input),
        keyContainer.Holding(Keypad(static _ => new CodeInputKeyView().Build(), KeypadKey(delete, null).Spoken("Quillfen.Spoken.Erase"))).At(0, -0.93f)
    ).With(this);

    protected override void OnStarted()
    {
        base.OnStarted();
        foreach (var (position, key) in keyContainer.GetAllBelow<CodeInputKeyView>().Index())
        {
            key.Value = (position + 1) % 10;
            key.onTouched += touched => Append(touched.Value);
        }
        delete.Clicked.Subscribe(this, _ => Clear());
        foreach (var button in Owner.GetAllBelow<Button>())
            button.Clicked.Subscribe(this, _ => FreeEnter());
    }

    protected override void OnFrame()
    {
        if (World.Input.Keystrokes.Count == 0 || Owner.GetAbove<Modal>() is { IsOnTop: false })
            return;
        foreach (var character in World.Input.TypedText)
            if (char.IsAsciiDigit(character))
                Append(character - '0');
        if (World.Input.WasPressed(Key.Backspace) || World.Input.WasPressed(Key.Delete))
            Clear();
        if (World.Input.WasPressed(Key.Enter) && input.Text != "")
            OnCodeEntered?.Invoke();
    }

    public override IEnumerator<Wait?> SetVisibleAnimation(bool visible)
    {
        if (!visible)
            Clear();
        return base.SetVisibleAnimation(visible);
    }

    public void Clear() => Write("");

    /// <summary>After a click, Enter is to end the code and not to press the key again.</summary>
    void FreeEnter()
    {
        if (!World.Controls.FocusCameByKey)
            World.Controls.Focus(null);
    }

    void Append(int digit)
    {
        if (input.Text.Length >= characterLimit)
        {
            OnFull?.Invoke();
            return;
        }
        Write(input.Text + digit);
        OnCodeChanged?.Invoke(CodeInput);
        if (Code != NoCode && Code == CodeInput)
            OnCodeValidated?.Invoke();
    }

    void Write(string text)
    {
        input.Text = text;
        for (var i = 0; i < digits.Length; i++)
            digits[i].Picture = i < text.Length ? "screens/digits/" + digitPictures[text[i] - '0'] : null;
    }
}

public sealed class CodeInputKeyView : View
{
    readonly Button button = new();
    readonly Label label = new();

    public event Action<CodeInputKeyView>? onTouched;

    public int Value
    {
        get;
        set => (field, label.Text, Owner.Name) = (value, value.ToString(CultureInfo.InvariantCulture), value.ToString(CultureInfo.InvariantCulture));
    }

    public SceneObject Build() => KeypadKey(button, label).With(this);

    protected override void OnStarted()
    {
        base.OnStarted();
        button.Clicked.Subscribe(this, _ => onTouched?.Invoke(this));
    }
}

/// <summary>Holds a text that is written from outside: it never takes the focus, and so calls up no keyboard.</summary>
public sealed class InputFieldWithoutKeyboard : TextField
{
    public InputFieldWithoutKeyboard() => (Interactable, IsReadOnly) = (false, true);
}
