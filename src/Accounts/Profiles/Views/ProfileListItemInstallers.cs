using Zumlo.Synchronization;

namespace Quillfen.AccountServices;

/// <summary>
/// Keeps the little cloud of a row true for as long as the row lives. Without a synchronizer there is no cloud.
/// Nothing in the game uses this file. <see cref="ProfileManagementController"/> keeps the rows true.
/// </summary>
public sealed class ProfileListItemSynchonizationStatusInstaller(SynchronizationStatusView statusView, ISynchronizer<IProfile>? synchronizer) : Component
{
    protected override void OnStarted()
    {
        statusView.Owner.Active = synchronizer != null;
        if (synchronizer != null)
            new SynchronizationStatusViewController(synchronizer, statusView).EndWith(this).Initialize();
    }
}

/// <summary>Keeps the row on its object on one profile.</summary>
public class ProfileListItemViewInstaller(IComponentContext scope, IProfile profile) : ViewRefresherInstaller
{
    protected override ViewRefresher Make() =>
        new ProfileViewRefresher(scope.Resolve<IProfileManager>(), profile, scope.Resolve<ProfileAvatarBundle>(), [Get<ProfileListItemView>()!]);
}

/// <summary>The same for a row with a little cloud.</summary>
public sealed class ProfileListItemViewWithSynchronizationInstaller(IComponentContext scope, ISynchronizer<IProfile> profileSynchronizer)
    : ProfileListItemViewInstaller(scope, profileSynchronizer.Entity)
{
    protected override void OnStarted() =>
        Owner.Add(new ProfileListItemSynchonizationStatusInstaller(Owner.GetBelow<SynchronizationStatusView>(includeInactive: true)!, profileSynchronizer));
}

/// <summary>Binds the maker of rows that keep themselves on their profiles.</summary>
public sealed class ProfileListItemViewFactoryInstaller(Func<ProfileListItemView> profileListItemViewPrefab) : Module
{
    protected override void Load(ContainerBuilder builder) => builder.Register((ILifetimeScope scope) => new ProfileListItemView.Factory(profile =>
    {
        var row = profileListItemViewPrefab();
        row.Owner.Add(new ProfileListItemViewInstaller(scope, profile));
        return row;
    })).AsSelf().AsImplementedInterfaces().SingleInstance();
}
