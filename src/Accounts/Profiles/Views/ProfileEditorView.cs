using System.Text.RegularExpressions;

namespace Quillfen.AccountServices;

/// <summary>The panel in which a profile gets its name and its face.</summary>
/// <param name="others">Those whose faces are not drawn for a new one.</param>
public sealed partial class ProfileEditorView(ProfileAvatarBundle avatarBundle, params IEnumerable<IProfile> others) : View, IProfileView
{
    const int LongestName = 40;

    public readonly TextField profileName = new();
    public readonly Button overlay = new() { TakesFocus = false }, validate = new(), close = new();
    public readonly ProfileAvatarEditorView avatarEditor = new(avatarBundle);
    public readonly View spinner = new();
    public bool validateOnClose, randomizeAvatarOnOpen;

    ProfileViewData profile = new();
    string givenName = "";
    bool awaitsFocus;

    public event ProfileViewDelegate? onValidate, onClose;

    public ProfileViewData Profile
    {
        get => profile;
        set
        {
            profile = value;
            Refresh();
        }
    }

    public bool NameInputEnabled { get => profileName.Interactable; set => profileName.Interactable = value; }
    public bool Waiting { get => spinner.Visible; set => spinner.SetVisible(value); }

    /// <summary>A student whom the school has given none can do nothing about it, and chooses a face all the same.</summary>
    bool HasName => !NameInputEnabled || !string.IsNullOrWhiteSpace(profile.name);

    /// <summary>Puts the parts into a hidden dialog, which is a root of the scene.</summary>
    public SceneObject InDialog(string titleKey)
    {
        var modal = new Modal();
        modal.Escaped.Subscribe(_ => Hide());
        return FullScreen(
            Shade(overlay),
            Dialog(new LocalizedText(titleKey), 8.2f,
                avatarEditor.InWreath(),
                Field(profileName, new LocalizedText("Quillfen.Profiles.NamePlaceholder")).Margin(new(0.5f, 0)),
                Button(validate, new LocalizedText("Quillfen.Profiles.ValidateButton"), ButtonColour.Green, icon: "tick").AtLeast(3.4f),
                Stack(Busy(0.8f)).Pin(1, 0, new(-1, 1)).Fading(spinner),
                CloseButton(close).Spoken("Quillfen.Spoken.Close"))
        ).Named("Editor").With(modal).Fading(this);
    }

    protected override void OnCreated()
    {
        overlay.Clicked.Subscribe(this, _ => Hide());
        validate.Clicked.Subscribe(this, _ => Validate());
        close.Clicked.Subscribe(this, _ => Close());
        profileName.Changed.Subscribe(this, text => profile.name = text);
        avatarEditor.onAvatarChange += OnAvatarChange;
        avatarEditor.previous.Clicked.Subscribe(this, _ => OnLeafed());
        avatarEditor.next.Clicked.Subscribe(this, _ => OnLeafed());
    }

    protected override void OnStarted()
    {
        base.OnStarted();
        Refresh();
    }

    protected override void OnFrame()
    {
        validate.Interactable = HasName;
        if (!Visible)
            return;
        if (awaitsFocus && World.Controls.IsInReach(profileName))
        {
            awaitsFocus = false;
            profileName.Focus();
        }
        if (World.Input.WasReleased(Key.Enter) && World.Controls.IsInReach(validate))
            Validate();
    }

    public override IEnumerator<Wait?> SetVisibleAnimation(bool visible)
    {
        awaitsFocus = visible;
        if (visible && randomizeAvatarOnOpen)
            Profile = profile with { avatar = avatarBundle.GetRandomAvatar(others) };
        yield return Wait.For(base.SetVisibleAnimation(visible));
    }

    /// <summary>A name from the school may be longer than any that is typed here, or hold what no field takes. Whoever leaves it alone leaves it whole.</summary>
    public void Refresh()
    {
        givenName = profile.name;
        profileName.CharacterLimit = Math.Max(LongestName, givenName.Length);
        profileName.Text = givenName;
        profile.name = givenName;
        avatarEditor.Profile = profile;
    }

    void OnAvatarChange(IProfileView chooser) => profile.avatar = chooser.Profile.avatar;

    /// <summary>Who leafs with the mouse goes on typing at the end of the name, and Enter still means done.</summary>
    void OnLeafed()
    {
        if (World.Controls.FocusCameByKey)
            return;
        profileName.Focus();
        profileName.MoveCaretToEnd();
    }

    void Validate()
    {
        if (!HasName)
            return;
        if (profile.name != givenName)
            profile.name = Spaces().Replace(profile.name.Trim(), " ");
        onValidate?.Invoke(this);
    }

    void Close()
    {
        SetVisible(false);
        if (validateOnClose)
            onValidate?.Invoke(this);
        onClose?.Invoke(this);
    }

    void Hide()
    {
        if (!Visible)
            return;
        SetVisible(false);
        onClose?.Invoke(this);
    }

    [GeneratedRegex(" {2,}")]
    private static partial Regex Spaces();
}
