/*
 * Runs the screen that lists this device's profiles. On start it builds the rows, then attaches
 * itself to the buttons, the list, the import and the two managers, and their events lead back to
 * RefreshList or to a single row. A row of an online profile also gets a task that follows its
 * synchronisation, with its cancellation source kept by profile id, so that a newer task or the
 * end of the screen can stop it. Creating a profile goes from the creator panel through the
 * profile manager to the storage, and only then to the list.
 */
using System.Reactive.Linq;
using Vexo.Persistence;
using Zumlo.Synchronization;

namespace Quillfen.AccountServices;

/// <summary>What the management screen needs to know of the import of a class.</summary>
public interface IProfileImport
{
    /// <summary>
    /// On this the controller stores the changes and lists anew, so the imported profiles must
    /// already be in the profile manager when it is raised.
    /// </summary>
    event Action? onProfileImport;

    /// <summary>
    /// While true, Escape does not leave the screen.
    /// </summary>
    bool Importing { get; }

    /// <summary>False while this device has no room for another profile.</summary>
    bool Enabled { get; set; }
}

/// <summary>Lists this device's profiles, makes new ones, and leads back to the main menu. What a row's buttons do is in the other half.</summary>
public sealed partial class ProfileManagementController(
    ProfileManagementController.Parts parts,
    ProfileManagementController.Settings settings,
    ILoginAccessController loginAccess,
    IUserDialogManager userDialog,
    LocaleManager localeManager,
    ISyncProfileManager profileManager,
    ISynchronizerManager<IProfile> profileSynchronizerManager,
    ProfileAvatarBundle profileAvatarBundle,
    IDataStorageManager dataStorageManager,
    IAnalytics analytics,
    ScriptableSceneTransitioner transitioner) : Component
{
    public sealed class Settings
    {
        /// <summary>Whether profiles can be made here, without a class.</summary>
        public bool localProfilesEnabled;
    }

    /// <summary>What the scene lays out, and this works.</summary>
    public sealed record Parts(ProfileListView profileList, ProfileEditorView creatorView, ProfileEditorView editorView, IProfileImport? importController = null)
    {
        public readonly Button backButton = new(), createProfileButton = new();
        public readonly SpinnerView spinner = new();

        /// <summary>Tells how many profiles there are of how many, and so why no more can be made.</summary>
        public readonly Label seats = new();
    }

    /// <summary>
    /// How long a button must be left alone before its click counts.
    /// </summary>
    const float DebounceSeconds = 0.25f;

    /// <summary>
    /// Holds at most one running follower per profile id. Replace an entry only after
    /// CancelRefreshStatus, or the old follower loses the handle that stops it singly.
    /// </summary>
    readonly Dictionary<string, CancellationTokenSource> profileCancellationMap = [];

    protected override void OnStarted()
    {
        parts.createProfileButton.Owner.Active = settings.localProfilesEnabled;
        RefreshList();
        OnLastClick(parts.backButton, OnBackButtonClicked);
        OnLastClick(parts.createProfileButton, OnProfileCreationRequest);
        parts.profileList.onProfileAction += OnProfileAction;
        parts.importController?.onProfileImport += OnProfileImport;
        loginAccess.OnCurrentUserChanged += OnCurrentUserChanged;
        profileManager.onUpdated += OnProfileRefreshed;
    }

    protected override void OnFrame()
    {
        if (World.Input.WasPressed(Key.Escape))
            OnEscape();
    }

    protected override void OnDestroyed()
    {
        // These two managers are handed in and can outlive the screen, so a handler left on them
        // would work on rows that are gone.
        loginAccess.OnCurrentUserChanged -= OnCurrentUserChanged;
        profileManager.onUpdated -= OnProfileRefreshed;
        CancelSynchronizations();
    }

    /// <summary>
    /// Adds missing rows and puts all into order, but removes none and leaves the contents of
    /// existing rows to OnProfileRefreshed. May be called repeatedly.
    /// </summary>
    public void RefreshList()
    {
        var byName = StringComparer.CurrentCulture;
        // A profile in several classes is sorted by the first of their names: one in "Owls" and
        // "Bees" stands under "Bees". Without a class, Min gives null and the profile sorts under
        // the empty text, before the named classes. Equal class names are settled by nickname.
        var ordered = profileManager
            .OrderBy(profile => profile.GetGroupViewDatas().Select(static group => group.ShownName).Min(byName) ?? "", byName)
            .ThenBy(static profile => profile.Nickname, byName);
        foreach (var (index, profile) in ordered.Index().ToList())
        {
            var item = ItemOf(profile.Id) ?? parts.profileList.CreateProfileItem(profile.ToViewData(profileAvatarBundle, interactable: true));
            if (profile.IsOnline())
                RefreshSynchronizationStatus(profile, item).Forget($"the status of {profile}");
            else
                item.GetAction(SynchronizeAction)?.Owner.Active = false;
            item.Owner.MoveAmongSiblings(index);
        }
        RefreshCapacity();
    }

    public void RefreshCapacity()
    {
        // With a capacity of 20, the 19th profile leaves both ways of adding open and the 20th
        // closes them.
        var hasRoom = profileManager.Count < profileManager.Capacity;
        parts.createProfileButton.Interactable = hasRoom;
        parts.importController?.Enabled = hasRoom;
        parts.seats.Text = $"{profileManager.Count} / {profileManager.Capacity}";
    }

    ProfileListItemView? ItemOf(string id) => parts.profileList.ContainsProfileItem(id) ? parts.profileList.GetProfileItem(id) : null;

    /// <summary>
    /// Throttle lets a click through only after a quiet spell: clicks at 0, 0.1 and 0.2 seconds
    /// cause one action, at about 0.45. The timer runs on the world's scheduler.
    /// </summary>
    void OnLastClick(Button button, Action act) =>
        button.Clicked.Throttle(TimeSpan.FromSeconds(DebounceSeconds), World.Scheduler).Subscribe(this, _ => act());

    void OnProfileAction(ProfileListItemView item, string action) => PerformProfileAction(item, action).Forget($"the action \"{action}\" on a profile");

    void OnCurrentUserChanged(IUserInfo? user) => RefreshList();

    void OnProfileRefreshed(IProfile profile)
    {
        // A profile without a row is passed over. The row keeps its own interactable state, which
        // the profile does not know.
        if (ItemOf(profile.Id) is { } item)
            item.Profile = profile.ToViewData(profileAvatarBundle, item.Interactable);
    }

    void OnProfileImport()
    {
        analytics.LogEvent("Import Profile");
        dataStorageManager.PersistChanges();
        RefreshList();
    }

    // The little cloud in a row.

    async Task RefreshSynchronizationStatus(IProfile profile, ProfileListItemView item)
    {
        // The earlier follower goes first, because each RefreshList comes through here again for
        // every online profile and two would then write to one view. The new source also ends with
        // the component, through LifeToken.
        CancelRefreshStatus(profile.Id);
        var token = (profileCancellationMap[profile.Id] = CancellationTokenSource.CreateLinkedTokenSource(LifeToken)).Token;
        // The row is built with this view hidden, so a search among active objects only would not
        // find it.
        var view = item.Owner.GetBelow<SynchronizationStatusView>(includeInactive: true)!;
        view.Owner.Active = true;
        // After a start no profile has a synchronizer until somebody asks for one.
        await SynchronizationStatusViewController.Follow(profileSynchronizerManager.GetOrCreate(profile), view, token);
    }

    void CancelRefreshStatus(string id)
    {
        // Does nothing for an id that is not followed, so callers need not check.
        if (!profileCancellationMap.Remove(id, out var following))
            return;
        following.Cancel();
        following.Dispose();
    }

    void CancelSynchronizations()
    {
        // The keys are copied because each call takes an entry out of the dictionary.
        foreach (var id in profileCancellationMap.Keys.ToList())
            CancelRefreshStatus(id);
    }

    // A new profile.

    void OnProfileCreationRequest()
    {
        var creator = parts.creatorView;
        // The handlers below are added at each opening, so a second request while the panel is
        // open must not get that far.
        if (creator.Visible)
            return;
        creator.Profile = new();
        creator.SetVisible(true);
        creator.onValidate += OnProfileCreationValidate;
        creator.onClose += OnProfileCreationCancel;
    }

    void OnProfileCreationCancel(IProfileView panel)
    {
        // Both go, whether the panel was confirmed or closed. One left behind would make two
        // profiles at the next confirmation.
        parts.creatorView.onValidate -= OnProfileCreationValidate;
        parts.creatorView.onClose -= OnProfileCreationCancel;
    }

    void OnProfileCreationValidate(IProfileView panel)
    {
        // Detached before the panel is hidden, so that nothing raised by the hiding comes back to
        // these handlers.
        OnProfileCreationCancel(panel);
        parts.creatorView.SetVisible(false);
        var profile = new Profile(Guid.NewGuid().ToString(), panel.Profile.name);
        profile.SetAvatar(panel.Profile.avatar?.Name);
        profile.SetCulture(localeManager.CurrentLocaleUI.CultureInfo);
        // Must come before Add: IsOnline is true for a profile without any group, so whoever hears
        // of the addition would take this one for an online profile.
        profile.AddLocalGroup();
        profileManager.Add(profile);
        dataStorageManager.PersistChanges();
        RefreshList();
        // The new row has no settled place until the layout has run, and Reveal needs one.
        // RefreshList has just made a row for every profile, hence the "!".
        World.Layouts.Update();
        ScrollArea.Reveal(ItemOf(profile.Id)!.Owner);
    }

    // The way back.

    /// <summary>Whatever lies over the list takes the key for itself: a question, a panel, the spinner.</summary>
    void OnEscape()
    {
        // Without an import controller the last test is false and blocks nothing.
        var isBusy = userDialog.RequestCount > 0 || parts.creatorView.Visible || parts.editorView.Visible || parts.importController is { Importing: true };
        if (!isBusy && World.Modals.Top == null)
            OnBackButtonClicked();
    }

    void OnBackButtonClicked() => transitioner.LoadScene(AccountScenes.MainMenu).Forget("the way back to the main menu");
}
