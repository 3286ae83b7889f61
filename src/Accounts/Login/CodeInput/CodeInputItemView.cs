namespace Quillfen.AccountServices.InputCode;

/// <summary>The box of one character of a code.</summary>
public sealed class CodeInputItemView : Component
{
    public enum CodeElementState { Empty = 0, Selected = 1, Fulfilled = 2, SelectedAndFulfilled = 3 }

    static readonly string[] pictures = [Art + "code-box", Art + "code-box-selected", Art + "code-box-filled", Art + "code-box-selected-filled"];

    readonly Label itemContent = new();
    readonly Image itemBackground = new(pictures[0]);

    public char Content => itemContent.Text.FirstOrDefault();

    public CodeElementState State
    {
        get;
        set => (field, itemBackground.Picture) = (value, pictures[(int)value]);
    }

    bool IsFilled => !string.IsNullOrWhiteSpace(itemContent.Text);

    /// <summary>Adds an empty box at the end of a row.</summary>
    public static CodeInputItemView In(SceneObject row)
    {
        var item = new CodeInputItemView();
        row.Add(Stack(Paragraph(item.itemContent, 0.92f, Colour.FromHex("2B5634"))).Named("Box").With(item.itemBackground, item).Sized(1.54f, 1.86f));
        return item;
    }

    public void Fulfill(char character)
    {
        (itemContent.Text, State) = (character.ToString(), CodeElementState.Fulfilled);
        Owner.Punch(0.18f, 0.3f);
    }

    public void Empty() => (itemContent.Text, State) = ("", CodeElementState.Empty);
    public void Select() => State = IsFilled ? CodeElementState.SelectedAndFulfilled : CodeElementState.Selected;
    public void Deselect() => State = IsFilled ? CodeElementState.Fulfilled : CodeElementState.Empty;
}

/// <summary>A code with a box for each character.</summary>
public sealed class CodeDisplayerView : Component
{
    public SceneObject Build() => Row().Named("Code").Gap(0).With(this);

    public void Initialize(string code)
    {
        Owner.DestroyChildren();
        foreach (var character in code)
            CodeInputItemView.In(Owner).Fulfill(character);
    }
}
