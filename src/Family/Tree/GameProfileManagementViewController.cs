using UserDialogSystem;
using Zumlo.Profiles.Synchronization;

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

    /// <summary>Without the backend it shows the children that this device knows. Where it knows none, there may still be some: nobody is asked for a first one.</summary>
    public async Task Refresh(CancellationToken token)
    {
        Log.Info("GameProfileManagementViewController.Refresh");
        initialized = false;
        SetSpinner(true);
        using var loading = CancellationTokenSource.CreateLinkedTokenSource(token, LifeToken);
        try
        {
            if (!offlineMode)
                await Manager.Synchronize(loading.Token);
        }
        catch (Exception e) when (!loading.IsCancellationRequested)
        {
            Log.Failure(e, $"The profiles could not be synchronized: {e.GetBaseException().Summary()}", LogLevel.Warning);
            if (Manager.Count == 0)
            {
                TellFailure("retry", () => this.Run(Refresh));
                return;
            }
        }
        catch (Exception) { } // the screen has gone
        loading.Token.ThrowIfCancellationRequested();
        OnGameProfilesInitialized();
    }

    public void Close()
    {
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
