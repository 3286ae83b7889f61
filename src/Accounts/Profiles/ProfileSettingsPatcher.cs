namespace Quillfen.AccountServices;

/// <summary>At the start, gives every profile that lacks them an avatar and a language.</summary>
public sealed class ProfileSettingsPatcher(ISyncProfileManager profileManager, ProfileAvatarBundle profileAvatarBundle, LocaleManager localeManager)
    : IInitializable, IDisposable
{
    readonly CancellationTokenSource cancellationTokenSource = new();

    public void Initialize()
    {
        foreach (var profile in profileManager.ToArray())
            Patch(profile, default).ForgetSynchronization();
    }

    public async Task Patch(IProfile profile, CancellationToken token)
    {
        var (lacksAvatar, lacksCulture) = (string.IsNullOrEmpty(profile.GetAvatar()), string.IsNullOrEmpty(profile.GetCultureName()));
        if (!lacksAvatar && !lacksCulture)
            return;
        if (lacksAvatar)
            profile.SetAvatar(profileAvatarBundle.GetRandomAvatar(profileManager).Name);
        if (lacksCulture)
            profile.SetCulture(localeManager.DefaultLocaleUI.CultureInfo);
        Log.Info($"===> Setting default values for profile {profile}");
        using var both = CancellationTokenSource.CreateLinkedTokenSource(token, cancellationTokenSource.Token);
        await profileManager.SynchronizedUpdate(profile, both.Token);
    }

    public void Dispose()
    {
        cancellationTokenSource.Cancel();
        cancellationTokenSource.Dispose();
    }
}

/// <summary>Nothing in the game uses this class.</summary>
public sealed class ProfileAvatarPatcherInstaller : Module
{
    protected override void Load(ContainerBuilder builder) => builder.Single<ProfileSettingsPatcher>();
}
