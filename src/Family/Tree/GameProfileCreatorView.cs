using System.Globalization;
using System.Text.RegularExpressions;

namespace Zumlo.Family;

/// <summary>Asks for the nickname of a new child, and shows it on the home that the child will get.</summary>
public sealed partial class GameProfileCreatorView(int nicknameMaxLength) : View
{
    const float SecondsToFocus = 1.5f;

    readonly TextField input = new() { CharacterLimit = nicknameMaxLength };
    readonly Button validate = new() { Interactable = false }, cancel = new();
    readonly Image home = new(FamilyTree.Home(0), FamilyTree.FruitScale);
    readonly SceneObject shade = Shade();
    readonly Label plate = new();
    readonly Modal modal = new();

    public event GameProfileViewEventHandler? OnGameProfileValidated;
    public event Action? OnGameProfileCancelled;

    [GeneratedRegex(@"[\p{L}\p{Zs}\p{P}\p{N}]+")]
    private static partial Regex nickNameValidationPattern { get; }

    public SceneObject Build() => FullScreen(
        shade,
        PlainDialog(9.4f,
            Row(
                Picture(home).Holding(FamilyTree.NamePlate(plate)),
                Column(
                    Field(input, new LocalizeText("profile_nickname")).Named("Nickname"),
                    Button(validate, new LocalizeText("profile_create"), ButtonColour.Green, icon: "tick").Named("Create")
                ).Gap(0.4f).Gather(0.5f).Grow()
            ).Gap(0.5f),
            CloseButton(cancel))
    ).Named("Creator").With(modal).Fading(this);

    /// <summary>The first child has no tree of others to go back to.</summary>
    public void ShowForSlot(int slot)
    {
        (home.Picture, shade.Active, cancel.Owner.Active) = (FamilyTree.Home(slot), slot > 0, slot > 0);
        SetVisible(true);
    }

    public bool IsValidNickName(string text) => new StringInfo(text).LengthInTextElements <= nicknameMaxLength && nickNameValidationPattern.IsMatch(text);

    public void ClearInput() => input.Text = "";

    public void FocusInput() => input.Focus();

    public override IEnumerator<Wait?> SetVisibleAnimation(bool visible)
    {
        if (visible)
        {
            ClearInput();
            Run(FocusLater());
        }
        return base.SetVisibleAnimation(visible);
    }

    protected override void OnStarted()
    {
        base.OnStarted();
        input.Changed.Subscribe(this, text => (plate.Text, validate.Interactable) = (text, IsValidNickName(text)));
        input.Submitted.Subscribe(this, _ => Submit());
        validate.Clicked.Subscribe(this, _ => OnGameProfileValidated?.Invoke(new("", input.Text)));
        cancel.Clicked.Merge(modal.Escaped).Subscribe(this, _ => OnGameProfileCancelled?.Invoke());
    }

    // Who begins to type at once should not lose the first letters.
    protected override void OnFrame()
    {
        if (Visible && modal.IsOnTop && World.Controls.Focused == null)
            input.TakeUpTyping();
    }

    IEnumerator<Wait?> FocusLater()
    {
        yield return Wait.Seconds(SecondsToFocus);
        if (World.Controls.Focused == null)
            FocusInput();
    }

    void Submit()
    {
        if (validate.Interactable)
            validate.Click();
        else
            FocusInput();
    }
}
