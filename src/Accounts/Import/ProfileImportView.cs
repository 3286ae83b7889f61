using System.Diagnostics.CodeAnalysis;
using System.Reactive.Linq;

namespace Quillfen.AccountServices;

[SuppressMessage("Naming", "CA1720", Justification = "It means one, not the number type.")]
public enum ProfileImportMode { Single = 0, Multiple = 1 }

public sealed class ProfileImportSettings
{
    /// <summary>Whether each student has a button, or all who are ticked share one.</summary>
    public ProfileImportMode importMode;

    /// <summary>The page of the classes, below the backend's address.</summary>
    public string importPath = "classes";
}

/// <summary>The row of a student in each mode.</summary>
public sealed record ProfileImportViewSettings(Func<ProfileListItemView> singleTemplate, Func<ProfileListItemView> multipleTemplate);

/// <summary>A teacher's classes, a tab for each, from which the students are chosen who play on this device.</summary>
public sealed class ProfileImportView(BackendSettings backendSettings, ProfileImportSettings settings, ProfileImportViewSettings viewSettings, ProfileMultiList profileList) : View
{
    public enum State { Ready = 0, Waiting = 1 }

    public const string ImportAction = "import";

    public readonly Button importMultiple = new(), link = new();
    public readonly LocalizedText importCaption = new("Quillfen.Profiles.Import.SelectedButton", 0);
    public readonly Label linkDisplay = new();
    public readonly View waiting = new();

    int chosenCount;

    public event Action<IEnumerable<ProfileViewData>>? onProfileImport;

    public IEnumerable<ProfileListItemView> ProfileItems => profileList.ProfileItems;

    public State ViewState
    {
        get;
        set
        {
            if (value == field)
                return;
            field = value;
            waiting.SetVisible(value == State.Waiting);
            PassSettingsDown();
        }
    }

    protected override void OnStarted()
    {
        base.OnStarted();
        var address = $"{backendSettings.host}/{settings.importPath}";
        linkDisplay.Text = address.Contains("://") ? address : $"https://{address}";
        link.Clicked.Throttle(TimeSpan.FromMilliseconds(100), World.Scheduler).Subscribe(this, _ => World.Application.OpenPage(linkDisplay.Text));

        importMultiple.Owner.Active = settings.importMode == ProfileImportMode.Multiple;
        importMultiple.Clicked.Throttle(TimeSpan.FromMilliseconds(200), World.Scheduler).Subscribe(this, _ => onProfileImport?.Invoke([.. profileList.Profiles.Where(IsChosen)]));
        profileList.onProfileAction += OnProfileAction;
        ViewState = State.Waiting;
    }

    protected override void OnFrame()
    {
        var count = 0;
        for (var i = 0; i < profileList.Profiles.Count; i++)
            if (IsChosen(profileList.Profiles[i]))
                count++;
        importMultiple.Interactable = count > 0;
        if (count != chosenCount)
            importCaption.Arguments = [chosenCount = count];
    }

    protected override void OnDestroyed() => profileList.onProfileAction -= OnProfileAction;

    public void Populate(IEnumerable<ProfileViewData> students) => profileList.Populate(students);

    public void Clear()
    {
        profileList.Clear();
        ViewState = State.Waiting;
    }

    static bool IsChosen(ProfileViewData student) => student is { selected: true, interactable: true };

    void OnProfileAction(ProfileListItemView item, string action)
    {
        if (action == ImportAction)
            onProfileImport?.Invoke([item.Profile]);
    }

    void PassSettingsDown() => profileList.Setting = new()
    {
        listSettings = new()
        {
            template = settings.importMode == ProfileImportMode.Single ? viewSettings.singleTemplate : viewSettings.multipleTemplate,
            emptyMessageEnabled = ViewState != State.Waiting,
        },
    };
}
