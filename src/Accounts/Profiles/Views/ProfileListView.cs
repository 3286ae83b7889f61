/*
 * Shows profiles as rows inside a container and fades between those rows and an empty message. The
 * rows themselves are the only store: lookups, removal and sorting read the children of the
 * container and the record each row carries, so a row outside the container is not found. Rows
 * enter through AddProfileItem, which refuses an id already present and passes the row's events on
 * to the listeners of the list. The late frame step notices a changed row count and starts the
 * fades, so the methods that add or remove rows need not.
 */
namespace Quillfen.AccountServices;

/// <summary>A list of profiles, a row for each, with a message in its place while it is empty.</summary>
/// <param name="content">The column or grid that holds the rows.</param>
public sealed class ProfileListView(ProfileListView.Settings settings, SceneObject content, ControlGroup fadeEmptyMessage, ControlGroup fadeContent) : View
{
    public delegate void ProfileListItemEvent(ProfileListItemView item);
    public delegate void ProfileListItemActionEvent(ProfileListItemView item, string action);

    public sealed class Settings
    {
        /// <summary>Makes an empty row.</summary>
        public required Func<ProfileListItemView> template;
        public bool emptyMessageEnabled = true;
    }

    const float FadeTime = 0.25f;

    public bool cleanOnAwake, populateOnStart;
    public List<ProfileViewData> profilesOnStart = [];

    /// <summary>
    /// The count last acted on, where -1 stands for a disabled message. Starting at -1 means that a
    /// list whose message is disabled from the outset starts no fade.
    /// </summary>
    int childCountCache = -1;

    public event ProfileListItemActionEvent? onProfileAction;
    public event ProfileListItemEvent? onProfileSelectionChanged;

    public Settings Setting => settings;
    public SceneObject ItemContainer => content;
    public IEnumerable<ProfileListItemView> ProfileItems => content.Children.Select(static row => row.Get<ProfileListItemView>()).OfType<ProfileListItemView>();
    /// <summary>
    /// Writes through to the settings object, so lists built with the same Settings instance share
    /// this switch.
    /// </summary>
    public bool EmptyMessageEnabled { get => settings.emptyMessageEnabled; set => settings.emptyMessageEnabled = value; }

    /// <summary>The list in its hollow. It takes the height that is left in its column.</summary>
    public static ProfileListView Build(Settings settings, string emptyMessageKey, int columns = 1)
    {
        // The message lies over the rows in the stack, so it starts transparent and lets the
        // pointer through to them.
        var (rows, message, list) = (columns == 1 ? Column().Gap(0.14f) : Grid(columns), new ControlGroup { Alpha = 0, BlocksPointer = false }, new ControlGroup());
        var view = new ProfileListView(settings, rows.With(list), message, list);
        Stack(
            List(new(Axis.Vertical), rows),
            Column(Picture("family/profiles/profiles-empty"), Paragraph(new LocalizedText(emptyMessageKey), 0.32f, QuietInk))
                .Named("Empty").With(message).Gather(0.5f).Pad(new(0.15f, 0.2f, 0.63f, 0.2f))
        ).Named("Profiles").With(view).Grow();
        return view;
    }

    protected override void OnCreated()
    {
        if (cleanOnAwake)
            content.DestroyChildren();
    }

    protected override void OnStarted()
    {
        base.OnStarted();
        if (populateOnStart)
            profilesOnStart.ForEach(profile => CreateProfileItem(profile));
    }

    protected override void OnLateFrame()
    {
        // Disabling the message while the list is empty changes the count from 0 to -1, which
        // fades the message out and the rows back in.
        var childCount = EmptyMessageEnabled ? content.Children.Count : -1;
        if (childCount == childCountCache)
            return;
        childCountCache = childCount;
        fadeEmptyMessage.FadeTo(childCount == 0 ? 1 : 0, FadeTime);
        fadeContent.FadeTo(childCount == 0 ? 0 : 1, FadeTime);
    }

    public ProfileListItemView CreateProfileItem(ProfileViewData profile)
    {
        var item = settings.template();
        AddProfileItem(profile, item);
        return item;
    }

    public void AddProfileItem(ProfileViewData profile, ProfileListItemView item)
    {
        if (ContainsProfileItem(profile.id))
            throw new ArgumentException($"Profile item with id {profile.id} already exists");
        // The record is set before the handlers are attached, so events the row raises during the
        // assignment do not reach the listeners of the list.
        item.Profile = profile;
        item.onProfileAction += (row, action) => onProfileAction?.Invoke(row, action);
        item.onProfileSelectionChanged += (row, _) => onProfileSelectionChanged?.Invoke(row);
        // A row that already has a parent stays where it is.
        if (item.Owner.Parent == null)
            content.Add(item.Owner);
    }

    public bool ContainsProfileItem(string id) => Find(id) != null;
    public ProfileListItemView GetProfileItem(string id) => Find(id) ?? throw new ArgumentException($"Profile item with id {id} does not exist");

    public void RemoveProfileItem(ProfileViewData profile) => RemoveProfileItem(profile.id);
    public void RemoveProfileItem(string id) => GetProfileItem(id).Owner.DestroyNow();

    public void OrderBy(Func<ProfileViewData, string> key)
    {
        // The sorted list is complete before the first row moves, since each move changes the
        // children that ProfileItems reads.
        foreach (var item in ProfileItems.OrderBy(item => key(item.Profile), StringComparer.CurrentCulture).ToList())
            item.Owner.MoveAmongSiblings();
    }

    public void Clear() => content.DestroyChildren();

    ProfileListItemView? Find(string id) => ProfileItems.FirstOrDefault(item => item.Profile.id == id);
}
