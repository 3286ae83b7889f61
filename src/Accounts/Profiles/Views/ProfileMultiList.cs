/*
 * Keeps the full set of profile records and shows, through an inner list, those that belong to the
 * open tab. Tabs come from the distinct group names of the records, and opening one destroys the
 * rows and makes them anew. Rows are therefore short-lived: a changed selection is copied from the
 * row into the stored record, from which the next row is made. Populate must refresh the tabs
 * before the rows, because the open tab decides which records get a row.
 */
namespace Quillfen.AccountServices;

/// <summary>A list of profiles under a row of tabs, one for each class. What is ticked stays ticked behind a closed tab.</summary>
/// <param name="tabs">The row that holds them.</param>
public sealed class ProfileMultiList(ProfileMultiList.Settings settings, ProfileListView profileList, SceneObject tabs) : View
{
    public sealed class Settings
    {
        /// <summary>Makes the tab of a class around a toggle.</summary>
        public Func<Toggle, Caption, SceneObject> template = Tab;
        public required ProfileListView.Settings listSettings;
    }

    /// <summary>Two such tabs fit beside each other, and a third can be seen to follow.</summary>
    const float WidestName = 3.3f;

    readonly ToggleGroup toggleGroup = new();
    readonly List<ProfileViewData> profiles = [];

    public event ProfileListView.ProfileListItemActionEvent? onProfileAction;
    public event ProfileListView.ProfileListItemEvent? onProfileSelectionChanged;

    public IReadOnlyList<ProfileViewData> Profiles => profiles;
    public IEnumerable<ProfileListItemView> ProfileItems => profileList.ProfileItems;
    /// <summary>
    /// The tab's object name doubles as the group name, so renaming a tab object would break the
    /// filter.
    /// </summary>
    public string CurrentTab => (toggleGroup.Chosen ?? throw new InvalidOperationException("No tab is open.")).Owner.Name;

    public Settings Setting
    {
        get;
        // The initializer fills the backing field without running this setter, which is why
        // OnCreated passes the settings down itself.
        set
        {
            field = value;
            PassSettingsDown();
        }
    } = settings;

    protected override void OnCreated()
    {
        profileList.onProfileAction += OnAction;
        profileList.onProfileSelectionChanged += OnSelectionChanged;
        PassSettingsDown();
        RefreshTabs();
    }

    protected override void OnDestroyed()
    {
        profileList.onProfileAction -= OnAction;
        profileList.onProfileSelectionChanged -= OnSelectionChanged;
    }

    public void Populate(IEnumerable<ProfileViewData> records)
    {
        // Copied first, because the argument may be Profiles itself or a query over it, which
        // Clear would empty.
        List<ProfileViewData> given = [.. records];
        Clear();
        profiles.AddRange(given);
        RefreshTabs();
        // Needed when the open tab survives the refresh: no toggle changes then, so OnTabChanged
        // does not rebuild the rows.
        RefreshRows();
    }

    /// <summary>
    /// Tabs stay, so a Populate that follows keeps the open tab if its group occurs among the new
    /// records.
    /// </summary>
    public void Clear()
    {
        profiles.Clear();
        profileList.Clear();
    }

    public void CreateProfileItem(ProfileViewData profile)
    {
        if (ContainsProfileItem(profile.id))
            throw new ArgumentException($"The profile {profile.id} is already contained");
        profiles.Add(profile);
        if (IsProfileInCurrentTab(profile) && !profileList.ContainsProfileItem(profile.id))
            profileList.CreateProfileItem(profile);
    }

    public void RemoveProfileItem(string id)
    {
        if (profiles.RemoveAll(profile => profile.id == id) == 0)
            throw new ArgumentException($"The profile {id} is not contained");
        if (profileList.ContainsProfileItem(id))
            profileList.RemoveProfileItem(id);
    }

    public ProfileListItemView GetProfileItem(string id) => profileList.GetProfileItem(id);
    public bool ContainsProfileItem(string id) => profiles.Exists(profile => profile.id == id);
    /// <summary>
    /// The check for a chosen toggle comes first because CurrentTab throws without one. A profile
    /// in groups 3a and 4b passes under either tab, and a group without a name counts as "".
    /// </summary>
    public bool IsProfileInCurrentTab(ProfileViewData profile) => toggleGroup.Chosen != null && profile.groups.Any(group => (group.name ?? "") == CurrentTab);

    void PassSettingsDown() =>
        (profileList.Setting.template, profileList.EmptyMessageEnabled) = (Setting.listSettings.template, Setting.listSettings.emptyMessageEnabled);

    void RefreshTabs()
    {
        var names = profiles.SelectMany(static profile => profile.groups).Select(static group => group.name ?? "").Distinct().ToList();
        // ToList takes a snapshot, as destroying a tab changes the children being read.
        foreach (var gone in tabs.Children.Where(tab => !names.Contains(tab.Name)).ToList())
            gone.DestroyNow();
        foreach (var name in names.Except(tabs.Children.Select(static tab => tab.Name)).ToList())
        {
            var (toggle, label) = (new Toggle { Group = toggleGroup }, new Label(name) { Shortens = true });
            // CurrentTab reads the name of the toggle's owner, so the template must return the
            // very object that carries the toggle.
            tabs.Add(Setting.template(toggle, label).Named(name));
            if (label.PreferredWidth > WidestName)
                label.Owner.Wide(WidestName);
            toggle.Changed.Subscribe(this, OnTabChanged);
        }
        if (toggleGroup.Chosen == null && tabs.Children is [var first, ..])
            first.Get<Toggle>()!.IsOn = true;
    }

    void OnTabChanged(bool isOn)
    {
        // Switching tabs turns one toggle off and another on; reacting to the latter alone
        // rebuilds the rows once.
        if (isOn)
            RefreshRows();
    }

    void RefreshRows()
    {
        profileList.Clear();
        // Populate accepts repeated ids, but the inner list throws on them, so the first matching
        // record of each id gets the row. The Clear above must likewise have emptied the list, or
        // the same ids would be refused.
        foreach (var profile in profiles.Where(IsProfileInCurrentTab).DistinctBy(static profile => profile.id))
            profileList.CreateProfileItem(profile);
        profileList.OrderBy(static profile => profile.name);
    }

    void OnAction(ProfileListItemView item, string action) => onProfileAction?.Invoke(item, action);

    void OnSelectionChanged(ProfileListItemView item)
    {
        // The record is a struct, so the row holds its own copy. It is written back before the
        // event, so that listeners reading Profiles see the new selection.
        if (profiles.FindIndex(profile => profile.id == item.Profile.id) is >= 0 and var index)
            profiles[index] = item.Profile;
        onProfileSelectionChanged?.Invoke(item);
    }
}
