namespace Quillfen.AccountServices;

/// <summary>
/// Makes what is confirmed in an editor the profile's name and face. If that cannot be synchronised, it says so and takes it back.
/// Nothing in the game uses this class. <see cref="ProfileManagementController"/> does this.
/// </summary>
public sealed class ProfileEditorController(ISyncProfileManager profileManager, IUserDialogManager userDialog, ProfileEditorView view) : Component
{
    protected override void OnStarted()
    {
        view.OnVisibleChange += OnVisibleChange;
        OnVisibleChange(view);
    }

    protected override void OnDestroyed()
    {
        view.OnVisibleChange -= OnVisibleChange;
        view.onValidate -= OnChangeValidation;
    }

    void OnVisibleChange(IView editor)
    {
        view.onValidate -= OnChangeValidation;
        if (view.Visible)
            view.onValidate += OnChangeValidation;
    }

    void OnChangeValidation(IProfileView confirmed)
    {
        var record = confirmed.Profile;
        view.SetVisible(false);
        this.Run(async token =>
        {
            if (await profileManager.TryEdit(record, token) is { } failure)
                await userDialog.TellOfFailedEdit(failure, token);
        });
    }
}

/// <summary>Changes a profile's name and face, wholly or not at all.</summary>
static class ProfileEdits
{
    /// <summary>Answers with the failure of the synchronisation, if any. After every failure the old values are back, unless newer ones have come.</summary>
    public static async Task<ProfileSynchronizationException?> TryEdit(this ISyncProfileManager profileManager, ProfileViewData edited, CancellationToken token)
    {
        var profile = profileManager.Get(edited.id) ?? throw new ProfileException(new Profile(edited.id, edited.name), "{0} not added");
        var (oldName, oldAvatar) = (profile.Nickname, profile.GetAvatar());
        var newAvatar = edited.avatar?.Name ?? oldAvatar;
        profile.Nickname = edited.name;
        profile.SetAvatar(newAvatar);
        try
        {
            await profileManager.SynchronizedUpdate(profile, token);
            return null;
        }
        catch (Exception e)
        {
            if (profile.GetAvatar() == newAvatar)
                profile.SetAvatar(oldAvatar);
            if (profile.Nickname == edited.name)
                profile.Nickname = oldName;
            profile.TakeUpdateBack();
            if (profileManager.Contains(profile))
                profileManager.Update(profile);
            if (e is ProfileSynchronizationException failure)
                return failure;
            throw;
        }
    }

    public static Task TellOfFailedEdit(this IUserDialogManager userDialog, Exception failure, CancellationToken token) => userDialog.RequestChoice(
        ProfileManagementController.Edit,
        ProfileManagementController.IsInnerNetwork(failure) ? ProfileManagementController.NoConnection : ProfileManagementController.SomethingWrong,
        ProfileManagementController.Ok,
        cancel: null).Answer(token);
}
