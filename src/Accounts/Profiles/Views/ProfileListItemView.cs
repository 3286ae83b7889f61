using Zumlo.Synchronization;

namespace Quillfen.AccountServices;

/// <summary>One row of a list of profiles. Each screen gives it the parts that it needs.</summary>
public sealed class ProfileListItemView(ControlGroup canvasGroup) : View, IProfileView
{
    public delegate void ProfileListItemViewActionEvent(ProfileListItemView item, string action);
    public delegate void ProfileListItemViewSelectionEvent(ProfileListItemView item, bool selected);

    public Visual? background;
    public Sprite? profileAvatar;
    public Label? profileName;
    public Toggle? selection;

    /// <summary>Holds the action buttons.</summary>
    public SceneObject? actionContainer;

    /// <summary>Holds a tag for each class.</summary>
    public SceneObject? groupContainer;

    ProfileViewData profile = new();

    public event ProfileListItemViewActionEvent? onProfileAction;
    public event ProfileListItemViewSelectionEvent? onProfileSelectionChanged;

    public ProfileViewData Profile
    {
        get => profile;
        set
        {
            profile = value;
            profileAvatar?.Picture = value.avatar?.Picture ?? Art + "avatar-none";
            profileName?.Text = value.name;
            RefreshGroups();
            (Owner.Name, Interactable, Selected) = (value.id, value.interactable, value.selected);
        }
    }

    public bool Selected { get => selection is { IsOn: true }; set => selection?.IsOn = value; }
    public bool Interactable { get => canvasGroup.Interactable; set => canvasGroup.Interactable = value; }
    public Colour BackgroundColor { get => background?.Colour ?? Colour.White; set => background?.Colour = value; }

    public IEnumerable<ProfileListItemActionView> Actions =>
        (actionContainer?.Children ?? []).Select(static child => child.Get<ProfileListItemActionView>()).OfType<ProfileListItemActionView>();

    protected override void OnStarted()
    {
        base.OnStarted();
        foreach (var action in Actions)
            AddAction(action);
        selection?.Changed.Subscribe(this, OnSelected);
    }

    public ProfileListItemActionView? GetAction(string? name) => Actions.FirstOrDefault(action => action.Action == name);

    public void AddAction(ProfileListItemActionView action)
    {
        action.onProfileListItemAction -= OnAction;
        action.onProfileListItemAction += OnAction;
        if (action.Owner.Parent != actionContainer)
            actionContainer!.Add(action.Owner);
    }

    void OnAction(ProfileListItemActionView action) => onProfileAction?.Invoke(this, action.Action);

    void OnSelected(bool selected)
    {
        profile.selected = selected;
        onProfileSelectionChanged?.Invoke(this, selected);
    }

    void RefreshGroups()
    {
        if (groupContainer == null)
            return;
        // Two lines can be read in a row: the second one counts what no longer fits.
        var groups = profile.groups is [var first, _, _, ..] all ? [first, new(null, $"+{all.Count - 1}", null)] : profile.groups;
        while (groupContainer.Children.Count > groups.Count)
            groupContainer.Children[^1].DestroyNow();
        while (groupContainer.Children.Count < groups.Count)
            groupContainer.Add(GroupView.Build().Owner);
        foreach (var (tag, group) in groupContainer.Children.Zip(groups))
            tag.Get<GroupView>()!.GroupViewData = group;
    }

    /// <summary>Makes a row that stays on its profile.</summary>
    public sealed class Factory(Func<IProfile, ProfileListItemView> make) : IFactory<IProfile, ProfileListItemView>
    {
        public ProfileListItemView Create(IProfile argument) => make(argument);
    }
}

/// <summary>Makes a row for a profile's synchronizer. Nothing in the game uses this class.</summary>
public sealed class ProfileWithSynchronizationFactory(Func<ISynchronizer<IProfile>, ProfileListItemView> make) : IFactory<ISynchronizer<IProfile>, ProfileListItemView>
{
    public ProfileListItemView Create(ISynchronizer<IProfile> argument) => make(argument);
}

/// <summary>A button in a row, known by the name of what it does. It can be pressed while this component is enabled.</summary>
public sealed class ProfileListItemActionView(string action, Button button, Sprite icon) : View
{
    public delegate void ProfileListItemActionViewEvent(ProfileListItemActionView action);

    public event ProfileListItemActionViewEvent? onProfileListItemAction;

    public string Action { get; set; } = action;
    public string? Icon { get => icon.Picture; set => icon.Picture = value; }

    public static SceneObject Build(string action, string icon, ButtonColour colour)
    {
        var button = new Button();
        var thing = IconButton(button, icon, colour).Named(action);
        return thing.With(new ProfileListItemActionView(action, button, thing.GetBelow<Image>(includeInactive: true)!));
    }

    protected override void OnEnabled() => button.Interactable = true;
    protected override void OnDisabled() => button.Interactable = false;

    protected override void OnStarted()
    {
        base.OnStarted();
        button.Clicked.Subscribe(this, _ => onProfileListItemAction?.Invoke(this));
    }
}
