namespace Quillfen.AccountServices;

/// <summary>A profile's face, which may be pressed to play.</summary>
public sealed class ProfileAvatarView(Sprite image, Button? launch = null) : View, IProfileView
{
    ProfileViewData profile = new();

    public event Action<ProfileViewData>? onLaunched;

    public ProfileViewData Profile
    {
        get => profile;
        set => (profile, image.Picture) = (value, value.avatar?.Picture);
    }

    protected override void OnStarted()
    {
        base.OnStarted();
        launch?.Clicked.Subscribe(this, _ => Launch());
        Profile = profile;
    }

    void Launch()
    {
        if (onLaunched == null)
            return;
        image.Owner.Punch(0.4f, 0.5f, vibrato: 2, elasticity: 0.3f);
        onLaunched(profile);
    }
}

/// <summary>A profile's name.</summary>
public sealed class ProfileNameView(Label text) : View, IProfileView
{
    ProfileViewData profileViewData = new();

    public ProfileViewData Profile
    {
        get => profileViewData;
        set
        {
            profileViewData = value;
            Refresh();
        }
    }

    protected override void OnStarted()
    {
        base.OnStarted();
        Refresh();
    }

    public void Refresh() => text.Text = profileViewData.name;
}

/// <summary>A profile's classes, one below the other in a list that scrolls. Nothing in the game uses this class.</summary>
/// <param name="content">The column of the list.</param>
/// <param name="template">Makes the entry of one class.</param>
public sealed class ProfileClassesView(SceneObject content, Func<GroupView> template) : View, IProfileView
{
    ProfileViewData profileViewData = new();
    bool isAvailable;

    public ProfileViewData Profile
    {
        get => profileViewData;
        set
        {
            profileViewData = value;
            if (isAvailable)
                Refresh();
        }
    }

    protected override void OnStarted()
    {
        base.OnStarted();
        isAvailable = true;
        Refresh();
    }

    void Refresh()
    {
        content.DestroyChildren();
        foreach (var group in profileViewData.groups)
        {
            var entry = template();
            entry.GroupViewData = group;
            content.Add(entry.Owner);
        }
    }
}
