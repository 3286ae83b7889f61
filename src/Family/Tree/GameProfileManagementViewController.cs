using UserDialogSystem;
using Zumlo.Profiles.Synchronization;
using Zumlo.Synchronization;

namespace Zumlo.Family;

/// <summary>The family tree at work: it loads the children, lets one be chosen, and makes room for a new one.</summary>
public sealed class GameProfileManagementViewController : Component
{
    const int profileViewCapacity = 6;

    public required GameProfileListView gameProfileListView;
    public required GameProfileCreatorView gameProfileCreatorView;
    public required SceneObject titleFirstUser, titleReturningUser;
    public required View spinner, spinnerSmall;
    public ZumloAccountManagementViewController? accountManagement;
    public UserDialogManager? userDialog;
    public bool refreshOnStart;

    /// <summary>Only the children of this device, and no new ones.</summary>
    public bool offlineMode;

    public bool autoSelectNewlyCreatedProfile = true;

    /// <summary>While the backend is asked for the children, ends that: its late answer would take a new child off the list, or bring back a family that has logged out.</summary>
    Action? endListRequest;

    bool initialized, isConnected;

    public event ProfileHandler? OnProfileLaunched;
    public event Action? OnProfileCreated;

    public ISyncProfileManager Manager { get => field ?? throw new InvalidOperationException($"{this} was given no list of profiles."); set; }

    public static ProfileViewData GetViewData(IProfile profile) => new(profile.Id, profile.Nickname);

    protected override void OnStarted()
    {
        userDialog ??= World.Scenes.Find<UserDialogManager>();
        if (refreshOnStart)
            this.Run(Refresh);
    }

    /// <summary>If the servers are silent or fail, it shows the children that this device knows. Where it knows none, there may still be some: nobody is asked for a first one.</summary>
    public async Task Refresh(CancellationToken token)
    {
        Log.Info("GameProfileManagementViewController.Refresh");
        initialized = false;
        SetSpinner(true);
        var (end, answer) = (Clock.Time + GameTurn.Patience, RequestList(token));
        await After.Until(() => answer.IsCompleted || Manager.Count > 0 && Clock.Time >= end, token);
        if (Manager.Count > 0 || await answer)
            OnGameProfilesInitialized();
        else
            TellFailure("retry", () => this.Run(Refresh));
    }

    public void Close()
    {
        endListRequest?.Invoke();
        SetProfileCreatorActive(false);
        gameProfileListView.SetVisible(false);
        SetSpinner(false);
    }

    public void SetSpinner(bool visible)
    {
        if (visible)
        {
            (initialized ? spinnerSmall : spinner).SetVisible(true);
            return;
        }
        foreach (var view in new[] { spinner, spinnerSmall })
        {
            view.SetVisible(false);
            view.Owner.Active = false;
        }
    }

    /// <returns>False if it has failed.</returns>
    async Task<bool> RequestList(CancellationToken token)
    {
        using var request = CancellationTokenSource.CreateLinkedTokenSource(token, LifeToken);
        endListRequest = request.Cancel;
        try
        {
            if (!offlineMode)
                await Manager.Synchronize(request.Token);
            return true;
        }
        catch (Exception e)
        {
            if (!request.IsCancellationRequested)
                Log.Failure(e, $"The profiles could not be synchronized: {e.GetBaseException().Summary()}", LogLevel.Warning);
            return false;
        }
        finally
        {
            endListRequest = null;
        }
    }

    void OnGameProfilesInitialized()
    {
        initialized = true;
        SetSpinner(false);
        gameProfileListView.CreationEnabled = !offlineMode;
        Log.Info($"gameProfileListView.CreationEnabled: {gameProfileListView.CreationEnabled}");
        gameProfileListView.Profiles = [.. Manager.AsEnumerable<IProfile>().Take(profileViewCapacity).Select(GetViewData)];
        if (!isConnected)
            Connect();

        var isFirst = Manager.Count == 0;
        SetProfileCreatorActive(isFirst);
        gameProfileListView.SetVisible(!isFirst);
        (titleFirstUser.Active, titleReturningUser.Active) = (isFirst, !isFirst);
        accountManagement?.Initialize(Manager.Count);
    }

    void Connect()
    {
        isConnected = true;
        gameProfileListView.OnGameProfileCreationRequest += () => SetProfileCreatorActive(true);
        gameProfileListView.OnGameProfileClicked += OnGameProfileClicked;
        Manager.Subscribe(this, _ => gameProfileListView.Profiles = [.. Manager.AsEnumerable<IProfile>().Select(GetViewData)]);
    }

    void OnGameProfileClicked(ProfileViewData clicked)
    {
        if (Manager.Get(clicked.id) is not { } profile)
            return;
        Manager.Current = profile;
        OnProfileLaunched?.Invoke(profile);
    }

    void SetProfileCreatorActive(bool active)
    {
        gameProfileCreatorView.OnGameProfileValidated -= OnGameProfileValidated;
        gameProfileCreatorView.OnGameProfileCancelled -= OnGameProfileCreationRequestCancelled;
        if (!active)
        {
            gameProfileCreatorView.SetVisible(false);
            return;
        }
        gameProfileCreatorView.OnGameProfileValidated += OnGameProfileValidated;
        gameProfileCreatorView.OnGameProfileCancelled += OnGameProfileCreationRequestCancelled;
        if (!gameProfileCreatorView.Visible)
            gameProfileCreatorView.ShowForSlot(Manager.Count);
    }

    void OnGameProfileCreationRequestCancelled()
    {
        if (Manager.Count > 0)
            SetProfileCreatorActive(false);
    }

    void OnGameProfileValidated(ProfileViewData wanted) => this.Run(token => CreateProfileAsync(wanted.nickname, token));

    async Task CreateProfileAsync(string nickname, CancellationToken token)
    {
        endListRequest?.Invoke();
        SetProfileCreatorActive(false);
        SetSpinner(true);
        try
        {
            OnGameProfileCreationSuccess(await Manager.SynchronizedCreate(nickname, token).Within(token));
        }
        catch (Exception e) when (!token.IsCancellationRequested)
        {
            Log.Failure(e, $"The profile could not be created: {e.Summary()}", LogLevel.Warning);
            OnGameProfileCreationFailed();
        }
    }

    void OnGameProfileCreationSuccess(IProfile profile)
    {
        OnProfileCreated?.Invoke();
        SetSpinner(false);
        if (autoSelectNewlyCreatedProfile || Manager.Current == null)
            Manager.Current = profile;
        if (autoSelectNewlyCreatedProfile)
            OnProfileLaunched?.Invoke(profile);
        else
            gameProfileListView.SetVisible(true);
    }

    void OnGameProfileCreationFailed() => TellFailure("ok", () =>
    {
        if (Manager.Count > 0)
            return;
        gameProfileListView.SetVisible(false);
        SetProfileCreatorActive(true);
    });

    void TellFailure(string buttonKey, Action then)
    {
        SetSpinner(false);
        var family = World.Scenes.Find<ZumloFamilyManager>();
        userDialog?.RequestAlert(
            family?.LocalizeText("generic_error_unexpected_title") ?? "Something went wrong",
            family?.LocalizeText("generic_error_unexpected_message") ?? "Please, try again",
            family?.LocalizeText(buttonKey) ?? "Ok"
        ).Subscribe(this, _ => then());
    }
}
