/*
 * Steps through a list of profiles with two buttons and launches the current one with a third. The
 * current profile is an index into the list, and Refresh restores its rule after each change of
 * the list: -1 when empty, otherwise within range. Refresh also hides controls that have nothing
 * to act on, but leaves the contents of avatar and name alone.
 */
namespace Quillfen.AccountServices;

/// <summary>Leafs through the profiles. Face and name are kept on the current one by a view refresher.</summary>
public sealed class ProfileSelectorView(Button launch, Button previous, Button next, ProfileAvatarView avatar, ProfileNameView name) : View
{
    public string profileSwitchAudio = AccountSounds.Leaf;

    readonly List<ProfileViewData> profiles = [];
    int profileIndex = -1;

    public event Action<string>? onProfileSelected, onProfileLaunched;

    public IReadOnlyList<ProfileViewData> Profiles => profiles;
    /// <summary>
    /// Throws while the list is empty, as the index is then -1.
    /// </summary>
    public string ProfileId => profiles[profileIndex].id;

    protected override void OnStarted()
    {
        base.OnStarted();
        previous.Clicked.Subscribe(this, _ => Leaf(-1));
        next.Clicked.Subscribe(this, _ => Leaf(1));
        launch.Clicked.Subscribe(this, _ => Launch());
        Refresh();
    }

    /// <summary>A record takes the place of the one with its id, or comes last.</summary>
    public void Populate(IEnumerable<ProfileViewData> records)
    {
        foreach (var record in records)
            if (GetProfileIndex(record.id) is >= 0 and var index)
                profiles[index] = record;
            else
                profiles.Add(record);
        Refresh();
    }

    public void RemoveAllProfiles()
    {
        profiles.Clear();
        Refresh();
    }

    public void RemoveProfile(string id)
    {
        // The id is noted before the removal because later profiles move up. With A, B, C and C
        // current at 2, removing A leaves C at 1, and the index follows without an event.
        var current = profileIndex >= 0 ? ProfileId : null;
        profiles.RemoveAll(profile => profile.id == id);
        if (current != id)
            profileIndex = current == null ? -1 : GetProfileIndex(current);
        else if (profiles.Count > 0)
            SelectProfile(0);
        Refresh();
    }

    public void SelectProfile(string id) => SelectProfile(ContainsProfile(id) ? GetProfileIndex(id) : throw new ArgumentException($"Invalid profile identifier {id}"));

    public void SelectProfile(int index)
    {
        if (index < 0 || index >= profiles.Count)
            throw new ArgumentException($"Invalid profile index {index}");
        var before = profileIndex;
        profileIndex = index;
        // The index is already set, so ProfileId gives listeners the new profile. Choosing the
        // same index again, or a first one from -1, raises nothing.
        if (before >= 0 && before != index)
            onProfileSelected?.Invoke(ProfileId);
        Refresh();
    }

    public bool ContainsProfile(string id) => GetProfileIndex(id) >= 0;
    public int GetProfileIndex(string id) => profiles.FindIndex(profile => profile.id == id);

    public void Refresh()
    {
        next.Owner.Active = previous.Owner.Active = profiles.Count > 1;
        avatar.Owner.Active = launch.Owner.Active = name.Owner.Active = profiles.Count > 0;
        // Clamp throws if its upper bound is below the lower, hence the separate case for an empty
        // list. After the first Populate, -1 becomes 0, which makes the first profile current
        // without an event.
        profileIndex = profiles.Count == 0 ? -1 : Math.Clamp(profileIndex, 0, profiles.Count - 1);
    }

    void Leaf(int step)
    {
        // Adding the count keeps the remainder from going negative. With three profiles, back from
        // 0 gives (0 - 1 + 3) % 3 = 2, and forward from 2 gives 6 % 3 = 0.
        SelectProfile((profileIndex + step + profiles.Count) % profiles.Count);
        AccountSounds.Play(profileSwitchAudio);
    }

    void Launch()
    {
        if (profileIndex >= 0)
            onProfileLaunched?.Invoke(ProfileId);
    }
}
