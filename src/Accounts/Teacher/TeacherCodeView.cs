using Quillfen.AccountServices.TeacherAccess;

namespace Quillfen.AccountServices;

/// <summary>The slate on which a teacher types the code.</summary>
public sealed class TeacherCodeView(TeacherMode teacherMode) : View
{
    const string Pictures = "family/teacher/teacher-";

    readonly CodeInputView inputView = new();
    readonly Label explanationText = new();
    readonly SceneObject slate = Stack().Named("Slate");

    public int Code => inputView.CodeInput;

    public string Explanation
    {
        get;
        set
        {
            field = value;
            Refresh();
        }
    } = "";

    public SceneObject Build()
    {
        var modal = new Modal();
        modal.Escaped.Subscribe(_ => Close());
        return Overlay(modal, slate.Holding(
            new SceneObject("Board", scale: 1.06f) { new Sprite(Pictures + "board") },
            Paragraph(explanationText, 0.38f, CodeInputView.Chalk).Sized(5.5f, 0.7f).At(0, 3.36f),
            inputView.Build(),
            CloseButton(new(Close)).Spoken("Quillfen.Spoken.Close").At(3.32f, 4.24f)
        )).Named("Teacher Code").With(new Localizer(new LocalizedComponentField(this, nameof(Explanation), "Quillfen.TeacherMode.CodeExplanation"))).Fading(this);
    }

    protected override void OnStarted()
    {
        base.OnStarted();
        teacherMode.onTeacherCodeChanged += Refresh;
        inputView.OnCodeEntered += RefuseWrongCode;
        inputView.OnFull += Shake;
    }

    protected override void OnDestroyed() => teacherMode.onTeacherCodeChanged -= Refresh;

    public override IEnumerator<Wait?> SetVisibleAnimation(bool visible)
    {
        if (!visible)
            Clear();
        return base.SetVisibleAnimation(visible);
    }

    public void Clear() => inputView.Clear();
    public void Refresh() => (explanationText.Font, explanationText.Text) = (LegacyLocalizationManager.Font, Explanation + teacherMode.GetHumanizedCodeIndex());

    void RefuseWrongCode()
    {
        if (teacherMode.CheckCode(Code))
            return;
        Clear();
        Shake();
    }

    void Shake() => slate.Get<Rect>()!.Shake();

    void Close() => SetVisible(false);
}
