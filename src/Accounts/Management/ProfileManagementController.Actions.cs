namespace Quillfen.AccountServices;

// What the buttons of a row do. Each is switched off while its action runs.
public sealed partial class ProfileManagementController
{
    public const string EditAction = "edit", DeleteAction = "delete", SynchronizeAction = "synchronize";

    /// <summary>The question has faded before the row goes, and the spinner stays long enough to be understood.</summary>
    const float AnswerDelay = 0.3f, ShortestWait = 1;

    public string removeProfileAudioClip = AccountSounds.Remove;

    public static string Yes => LegacyLocalizationManager.Text("Quillfen.Yes");
    public static string No => LegacyLocalizationManager.Text("Quillfen.No");
    public static string Ok => LegacyLocalizationManager.Text("Quillfen.Ok");
    public static string Edit => LegacyLocalizationManager.Text("Quillfen.Profiles.Edit.Title");
    public static string SomethingWrong => LegacyLocalizationManager.Text("Quillfen.Dialog.SomethingWrong.Message");
    public static string NoConnection => LegacyLocalizationManager.Text("Quillfen.Dialog.NoConnexion.Message");
    public static string DeleteWarn_Title => LegacyLocalizationManager.Text("Quillfen.Profiles.Delete.Warn.Title");
    public static string DeleteAnyways => LegacyLocalizationManager.Text("Quillfen.Profiles.Delete.Warn.DeleteAnyways");

    public static string DeleteWarn_Message(string name) => LegacyLocalizationManager.Text("Quillfen.Profiles.Delete.Warn.Message", name);
    public static string DeleteLocalWarning(string name) => LegacyLocalizationManager.Text("Quillfen.Profiles.Delete.Warn.LocalMessage", name);
    public static string DeleteNonSyncWarning(string name) => LegacyLocalizationManager.Text("Quillfen.Profiles.Delete.Warn.DeleteNonSync", name);

    public static bool IsInnerNetwork(Exception failure) => failure.InnerException.IsNetwork();

    public async Task PerformProfileAction(ProfileListItemView item, string? action)
    {
        if (item.GetAction(action) is not { } button || profileManager.Get(item.Profile.id) is not { } profile)
            return;
        if (action == DeleteAction && !await ConfirmsDeletion(profile))
            return;
        button.Enabled = false;
        try
        {
            await (action switch
            {
                EditAction => EditProfile(profile, item.Profile),
                DeleteAction => DeleteProfile(profile),
                SynchronizeAction => SynchronizeProfile(profile),
                _ => Task.CompletedTask,
            });
        }
        finally
        {
            if (button.IsAlive)
                button.Enabled = true;
        }
    }

    async Task EditProfile(IProfile profile, ProfileViewData shown)
    {
        try
        {
            var edited = await AskEditor(shown);
            parts.editorView.Waiting = true;
            parts.editorView.SetVisible(false);
            // What was left as it is may be another by now: chosen elsewhere, while the editor stood open.
            if (edited.name == shown.name)
                edited.name = profile.Nickname;
            if (edited.avatar == shown.avatar)
                edited.avatar = null;
            if (await Waited(() => profileManager.TryEdit(edited, LifeToken)) is { } failure)
                await userDialog.TellOfFailedEdit(failure, LifeToken);
            else
                dataStorageManager.PersistChanges();
        }
        catch (OperationCanceledException)
        {
            Log.Info("Edit cancelled");
            if (IsAlive && profileManager.Contains(profile))
                profileManager.Update(profile);
        }
    }

    /// <summary>What is confirmed in the editor. Closing it, in whichever way, cancels.</summary>
    async Task<ProfileViewData> AskEditor(ProfileViewData shown)
    {
        var editor = parts.editorView;
        var result = new TaskCompletionSource<ProfileViewData>();
        (editor.Profile, editor.Waiting, editor.NameInputEnabled) = (shown, false, true);
        editor.SetVisible(true);
        editor.onValidate += OnValidate;
        editor.onClose += OnClose;
        try
        {
            return await result.Task.Within(LifeToken);
        }
        finally
        {
            editor.onValidate -= OnValidate;
            editor.onClose -= OnClose;
        }

        void OnValidate(IProfileView panel) => result.TrySetResult(panel.Profile);
        void OnClose(IProfileView panel) => result.TrySetCanceled();
    }

    async Task<T> Waited<T>(Func<Task<T>> work)
    {
        parts.spinner.SetVisible(true);
        try
        {
            return await work();
        }
        finally
        {
            HideSpinner();
        }
    }

    async Task<bool> ConfirmsDeletion(IProfile profile)
    {
        var question = profile.IsOnline() ? DeleteWarn_Message(profile.Nickname) : DeleteLocalWarning(profile.Nickname);
        if (!await Confirms(question, Yes))
            return false;
        await After.Seconds(AnswerDelay, LifeToken);
        return profileManager.Contains(profile);
    }

    async Task<bool> Confirms(string question, string ok) => await userDialog.RequestChoice(DeleteWarn_Title, question, ok, No).Answer(LifeToken) is (false, true);

    async Task DeleteProfile(IProfile profile)
    {
        var began = Clock.RealTime;
        parts.spinner.SetVisible(true);
        try
        {
            await profileManager.SynchronizedRemove(profile, LifeToken);
            Forget(profile, "");
        }
        catch (ProfileSynchronizationException)
        {
            HideSpinner();
            if (!await Confirms(DeleteNonSyncWarning(profile.Nickname), DeleteAnyways))
                return;
            profileManager.Remove(profile);
            Forget(profile, " even if not synchronized");
        }
        finally
        {
            await After.Until(() => Clock.RealTime - began >= ShortestWait, LifeToken);
            HideSpinner();
            RefreshCapacity();
        }
    }

    void Forget(IProfile removed, string how)
    {
        ProfileStorageUtility.DeleteSavedGame(removed, dataStorageManager);
        CancelRefreshStatus(removed.Id);
        parts.profileList.RemoveProfileItem(removed.Id);
        AccountSounds.Play(removeProfileAudioClip);
        Log.Info($"===> deleted profile {removed} from menu{how}");
        if (profileManager is { Current: null, Count: > 0 })
            profileManager.Current = profileManager.First();
        dataStorageManager.PersistChanges();
    }

    async Task SynchronizeProfile(IProfile profile)
    {
        try
        {
            await profileManager.Synchronize(profile, LifeToken);
            if (profileManager.Contains(profile))
                profileManager.Update(profile);
        }
        catch (ProfileSynchronizationException e)
        {
            Log.Info($"Problem while synchronizing a profile from menu: {e.Message}");
        }
    }

    void HideSpinner()
    {
        if (parts.spinner.IsAlive)
            parts.spinner.SetVisible(false);
    }
}
