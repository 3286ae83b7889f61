/*
 * Describes the scene in which profiles are managed: what its scope registers and which objects it
 * consists of. Build first makes the parts that need wiring, then lays them out, and hands the
 * same Parts object to ProfileManagementController, so that the controller works on exactly the
 * buttons and views that are shown. Rows are not made here but by ProfileRow, through the template
 * given to the list.
 */
namespace Quillfen.AccountServices;

/// <summary>The greenhouse, where a grown-up looks after the profiles of this device.</summary>
public static class ProfileManagementScene
{
    public static SceneDefinition Definition => new(AccountScenes.ProfileManagement, Build)
    {
        Install = static builder =>
        {
            // Build resolves both controllers from this scope, so they must be registered here.
            builder.RegisterModule(new UserDialogSystemMonoInstaller());
            builder.RegisterType<ProfileManagementController>();
            builder.RegisterType<ProfileImportController>();
        },
    };

    static IEnumerable<SceneObject> Build(IComponentContext scope)
    {
        var avatars = scope.Resolve<ProfileAvatarBundle>();
        var (importButton, importView) = (new Button(), ProfileImportDialog.Build(scope.Resolve<BackendSettings>(), scope.Resolve<ProfileImportSettings>()));
        // Resolved once and kept, for each Resolve would make another controller. This one is
        // attached to the import button below and is also given to Parts, where the main
        // controller listens to it. The typed parameters are matched by type, which hands it this
        // very button and view.
        var import = scope.Resolve<ProfileImportController>(TypedParameter.From(importButton), TypedParameter.From(importView));
        // Follows the setting that also shows or hides the create button, so an empty list speaks
        // of making a profile only where that can be done.
        var emptyMessage = scope.Resolve<ProfileManagementController.Settings>().localProfilesEnabled ? "Quillfen.Profiles.EmptyMessage" : "Quillfen.Profiles.NoStudentsMessage";
        // Whatever the controller touches has to be in here. A button or label made only in the
        // layout below would be shown but never answered or filled.
        var parts = new ProfileManagementController.Parts(
            ProfileListView.Build(new() { template = () => ProfileRow(scope) }, emptyMessage),
            creatorView: new(avatars, scope.Resolve<ISyncProfileManager>()) { randomizeAvatarOnOpen = true },
            editorView: new(avatars),
            import);
        return
        [
            new("Main Camera", z: -20) { new Camera() },
            new("Greenhouse", z: 10) { new Sprite("family/profiles/profiles-greenhouse") },
            FullScreen(
                Dialog(new LocalizedText("Quillfen.Profiles.Title"), 11.4f,
                    Row(
                        Button(parts.createProfileButton, new LocalizedText("Quillfen.Profiles.CreateButton"), ButtonColour.Green, icon: "plus").AtLeast(3.9f),
                        Button(importButton, new LocalizedText(ProfileImportController.TitleKey), icon: "bring").AtLeast(3.9f).With(import).OnlyWithAccount(scope),
                        Spring(),
                        Text(parts.seats, 0.3f, QuietInk)
                    ).Named("Buttons").Gap(0.3f).Pad(new(0.1f, 0)),
                    parts.profileList.Owner,
                    BackButton(parts.backButton).Spoken("Quillfen.Spoken.Back")
                ).High(9.3f).Pad(new(0.45f, 1.25f, 0.36f, 0.42f))
            ).With(scope.Resolve<ProfileManagementController>(TypedParameter.From(parts))),
            parts.creatorView.InDialog("Quillfen.Profiles.CreateButton").Named("Creator"),
            parts.editorView.InDialog("Quillfen.Profiles.Edit.Title"),
            importView.Owner.OnlyWithAccount(scope),
            UserDialogs.Root(scope),
            Waiting(parts.spinner),
        ];
    }

    /// <summary>
    /// Makes one row and returns its view, through whose Owner the row itself is reached. The
    /// synchronisation view starts hidden, and the controller shows it for online profiles only.
    /// Classes appear only where teachers sign in.
    /// </summary>
    static ProfileListItemView ProfileRow(IComponentContext scope)
    {
        var (group, avatar, name) = (new ControlGroup(), new Image(), new Label { Wraps = true });
        var classes = Column().Named("Classes").Gather(0.5f).Gap(0);
        var actions = Row(
            ProfileListItemActionView.Build(ProfileManagementController.SynchronizeAction, "refresh", ButtonColour.Green).Spoken("Quillfen.Spoken.Synchronize"),
            ProfileListItemActionView.Build(ProfileManagementController.EditAction, "pencil", ButtonColour.Teal).Spoken("Quillfen.Profiles.Edit.Title"),
            ProfileListItemActionView.Build(ProfileManagementController.DeleteAction, "bin", ButtonColour.Red).Spoken("Quillfen.Profiles.Delete.Warn.Title")
        ).Named("Actions").Gap(0.14f);
        // The view gets the same picture, label and containers that are laid out below, so what it
        // writes appears in the row.
        var item = new ProfileListItemView(group) { profileAvatar = avatar, profileName = name, groupContainer = classes, actionContainer = actions };
        var row = ListRow(
            Picture(avatar).Sized(1, 1),
            Yielding(Text(name)),
            Yielding(classes).Grow(1.2f).OnlyWithAccount(scope),
            SynchronizationStatusView.Build().Hidden(),
            actions
        ).With(group, item).Pad(new(0.14f, 0.03f, 0.22f, 0.07f)).High(1.1f);
        // Set last, since the panel exists only once the row is built.
        item.background = row.Get<Panel>();
        return item;
    }

    /// <summary>Makes do with the room that is left, so that a long name never pushes the buttons out of line.</summary>
    static SceneObject Yielding(SceneObject thing) => Stack(thing.Pin(0.5f, 0.5f).Fill()).Grow();
}
