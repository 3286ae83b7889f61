namespace Quillfen.AccountServices;

/// <summary>Runs a view refresher for as long as its object lives. Views are made with their scene, after its services, so this is a component.</summary>
public abstract class ViewRefresherInstaller : Component
{
    protected override void OnCreated()
    {
        var refresher = Make();
        refresher.EndWith(this);
        refresher.Initialize();
    }

    protected abstract ViewRefresher Make();
}

/// <summary>Keeps views on the profile of their scene, or else on the current one.</summary>
public sealed class ProfileViewRefresherInstaller(IComponentContext scope, params IProfileView[] views) : ViewRefresherInstaller
{
    /// <summary>Whether they follow the choice of another profile.</summary>
    public bool refreshOnSelected;

    protected override ViewRefresher Make()
    {
        var (manager, bundle) = (scope.Resolve<IProfileManager>(), scope.Resolve<ProfileAvatarBundle>());
        return refreshOnSelected ? new CurrentProfileSelectedViewRefresher(manager, bundle, views)
            : scope.ResolveOptional<IProfile>() is { } profile ? new ProfileViewRefresher(manager, profile, bundle, views)
            : new CurrentProfileViewRefresher(manager, bundle, views);
    }
}

/// <summary>Keeps views on the profile of their scene, even on one that the list does not hold. Nothing in the game uses this class.</summary>
public sealed class ProfileViewerInstaller(IComponentContext scope, params IProfileView[] views) : ViewRefresherInstaller
{
    protected override ViewRefresher Make()
    {
        var (profile, profileAvatarBundle) = (scope.Resolve<IProfile>(), scope.Resolve<ProfileAvatarBundle>());
        Log.Info($"====> (7) profile {profile}, profileViewData.avatar {profileAvatarBundle.GetAvatar(profile.GetAvatar())?.Name}, profile.avatar {profile.GetAvatar()}");
        var refresher = new ProfileViewRefresher(scope.Resolve<IProfileManager>(), profile, profileAvatarBundle, []);
        Array.ForEach(views, refresher.Add);
        return refresher;
    }
}

/// <summary>Keeps views on the user who is signed in.</summary>
public sealed class ProfileUserRefresherInstaller(IComponentContext scope, params IProfileView[] views) : ViewRefresherInstaller
{
    protected override ViewRefresher Make() => new ProfileUserViewRefresher(scope.Resolve<ILoginAccessController>(), views);
}
