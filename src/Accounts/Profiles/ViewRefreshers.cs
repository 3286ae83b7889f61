namespace Quillfen.AccountServices;

/// <summary>Keeps some views on the right record, from <see cref="Initialize"/> to <see cref="Dispose"/>.</summary>
public abstract class ViewRefresher(IEnumerable<IProfileView> shown) : IInitializable, IDisposable
{
    protected readonly List<IProfileView> views = [.. shown];

    public abstract void Initialize();

    public void Dispose()
    {
        Unsubscribe();
        GC.SuppressFinalize(this);
    }

    protected abstract void Unsubscribe();

    protected void Show(ProfileViewData record)
    {
        foreach (var view in views)
            view.Profile = record;
    }
}

/// <summary>Shows one profile, and each change of it.</summary>
public sealed class ProfileViewRefresher(IProfileManager manager, IProfile profile, ProfileAvatarBundle bundle, IEnumerable<IProfileView> shown) : ViewRefresher(shown)
{
    public override void Initialize()
    {
        manager.onUpdated += OnProfileRefreshed;
        foreach (var held in manager)
            OnProfileRefreshed(held);
    }

    public void Add(IProfileView view)
    {
        views.Add(view);
        view.Profile = profile.ToViewData(bundle, interactable: false);
    }

    public void Remove(IProfileView view) => views.Remove(view);

    protected override void Unsubscribe() => manager.onUpdated -= OnProfileRefreshed;

    void OnProfileRefreshed(IProfile updated)
    {
        if (updated.Id == profile.Id)
            Show(updated.ToViewData(bundle, interactable: false));
    }
}

/// <summary>Shows the current profile, then whichever is changed.</summary>
public sealed class CurrentProfileViewRefresher(IProfileManager manager, ProfileAvatarBundle bundle, IEnumerable<IProfileView> shown) : ViewRefresher(shown)
{
    public override void Initialize()
    {
        manager.onUpdated += OnProfileRefreshed;
        if (manager.Current is { } current)
            OnProfileRefreshed(current);
    }

    protected override void Unsubscribe() => manager.onUpdated -= OnProfileRefreshed;

    void OnProfileRefreshed(IProfile profile) => Show(profile.ToViewData(bundle, interactable: false));
}

/// <summary>Shows the current profile, whoever becomes it.</summary>
public sealed class CurrentProfileSelectedViewRefresher(IProfileManager manager, ProfileAvatarBundle bundle, IEnumerable<IProfileView> shown) : ViewRefresher(shown)
{
    public override void Initialize()
    {
        manager.onSelected += OnProfileRefreshed;
        if (manager.Current is { } current)
            OnProfileRefreshed(current);
    }

    protected override void Unsubscribe() => manager.onSelected -= OnProfileRefreshed;

    void OnProfileRefreshed(IProfile profile) => Show(profile.ToViewData(bundle, interactable: false));
}

/// <summary>Shows who is signed in; nobody has an empty name.</summary>
public sealed class ProfileUserViewRefresher(ILoginAccessController loginAccess, IEnumerable<IProfileView> shown) : ViewRefresher(shown)
{
    public override void Initialize()
    {
        loginAccess.OnCurrentUserChanged += OnUserChanged;
        OnUserChanged(loginAccess.CurrentUser);
    }

    protected override void Unsubscribe() => loginAccess.OnCurrentUserChanged -= OnUserChanged;

    void OnUserChanged(IUserInfo? user) => Show(new() { id = user?.Id ?? "", name = user?.UserName ?? "" });
}
