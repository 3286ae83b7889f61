namespace Quillfen.AccountServices;

/// <summary>Leafs through the faces, round and round.</summary>
public sealed class ProfileAvatarEditorView(ProfileAvatarBundle avatarBundle) : View, IProfileView
{
    public readonly Button next = new(), previous = new();
    public readonly Image avatar = new();
    public string switchAvatarAudioClip = AccountSounds.Leaf;

    ProfileViewData profile = new();
    int avatarIndex;

    public event ProfileViewDelegate? onAvatarChange;

    /// <summary>A record without a face takes the one that is shown.</summary>
    public ProfileViewData Profile
    {
        get => profile;
        set
        {
            profile = value;
            Select(value.avatar == null ? avatarIndex : avatarBundle.GetAvatarIndex(value.avatar.Name));
        }
    }

    /// <summary>Puts the face into a wreath between two arrows.</summary>
    public SceneObject InWreath() => Row(
        PictureButton(previous, "ui/ui-arrow-left").Named("Previous").Spoken("Quillfen.Spoken.Previous"),
        Stack(Picture(Art + "avatar-frame-chosen").Sized(3.6f, 3.6f), Picture(avatar).Named("Avatar").Sized(2.9f, 2.9f)).Sized(3.6f, 3.6f),
        PictureButton(next, "ui/ui-arrow-right").Named("Next").Spoken("Quillfen.Spoken.Next")
    ).Named("Avatars").With(this);

    protected override void OnStarted()
    {
        base.OnStarted();
        previous.Clicked.Subscribe(this, _ => Leaf(-1));
        next.Clicked.Subscribe(this, _ => Leaf(1));
    }

    void Leaf(int step)
    {
        Select((avatarIndex + step + avatarBundle.Avatars.Count) % avatarBundle.Avatars.Count);
        avatar.Owner.Punch(0.12f, 0.3f);
        AccountSounds.Play(switchAvatarAudioClip);
    }

    void Select(int index)
    {
        avatarIndex = index;
        profile.avatar = avatarBundle.GetAvatarAt(index);
        avatar.Picture = profile.avatar.Picture;
        onAvatarChange?.Invoke(this);
    }
}
