namespace Quillfen.AccountServices;

/// <summary>Fills the carousel with this device's profiles, and makes the one that is picked there the current one.</summary>
public sealed class ProfileSelectorController(
    ILoginAccessController loginAccess,
    IProfileManager profileManager,
    ProfileAvatarBundle profileAvatarBundle,
    ProfileSelectorView profileSelectorView) : Component
{
    protected override void OnStarted()
    {
        loginAccess.OnCurrentUserChanged += OnCurrentUserChanged;
        profileSelectorView.onProfileSelected += OnProfileSelected;
        RefreshPopulation();
    }

    protected override void OnDestroyed()
    {
        loginAccess.OnCurrentUserChanged -= OnCurrentUserChanged;
        profileSelectorView.onProfileSelected -= OnProfileSelected;
    }

    public void RefreshPopulation()
    {
        var ordered = profileManager.OrderBy(static profile => profile.Nickname, StringComparer.CurrentCulture).ToList();
        profileSelectorView.RemoveAllProfiles();
        if (ordered.Count == 0)
            return;
        var current = profileManager.Current ??= ordered[0];
        profileSelectorView.Populate(ordered.Select(profile => profile.ToViewData(profileAvatarBundle, interactable: false) with { groups = [] }));
        profileSelectorView.SelectProfile(current.Id);
    }

    void OnCurrentUserChanged(IUserInfo? user) => RefreshPopulation();

    void OnProfileSelected(string id) => profileManager.Current = profileManager.Get(id) ?? throw new ProfileException(new Profile(id, ""), "{0} not added");
}
