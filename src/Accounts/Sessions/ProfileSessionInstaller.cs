namespace Quillfen.AccountServices;

/// <summary>Binds the profile that plays and its session in a scene of the game. In a scene that was opened by itself, somebody begins to play.</summary>
public sealed class ProfileSessionInstaller(IProfile? profile = null) : Module
{
    protected override void Load(ContainerBuilder builder)
    {
        Log.Info("Installing profile context");
        builder.Register(scope => profile ?? FindProfile(scope)).SingleInstance().IfNotRegistered(typeof(IProfile));
        builder.Register(static scope => Playing(scope.Resolve<IProfileSessionManager>(), scope.Resolve<IProfile>())).AsSelf().SingleInstance().AutoActivate();
    }

    static IProfile FindProfile(IComponentContext scope) =>
        scope.Resolve<IProfileSessionManager>().GetCurrent()?.Profile ?? scope.Resolve<ISyncProfileManager>().Current ?? StandIn(scope.Resolve<ProfileAvatarBundle>());

    static Profile StandIn(ProfileAvatarBundle profileAvatarBundle)
    {
        var made = new Profile("auto", "Auto");
        made.AddLocalGroup();
        made.SetAvatar(profileAvatarBundle.GetRandomAvatar().Name);
        return made;
    }

    static IProfileSession Playing(IProfileSessionManager profileSessionManager, IProfile player)
    {
        if (profileSessionManager.GetCurrent() is { } playing)
            return playing;
        var session = profileSessionManager.GetOrCreate(player);
        session.Setup();
        return session;
    }
}

/// <summary>The same for a scene that brings avatars of its own, in case the application has none. Nothing in the game uses this class.</summary>
public sealed class ProfileSessionMonoInstaller(ProfileAvatarBundle profileAvatarBundle) : Module
{
    protected override void Load(ContainerBuilder builder)
    {
        builder.RegisterInstance(profileAvatarBundle).IfNotRegistered(typeof(ProfileAvatarBundle));
        builder.RegisterModule(new ProfileSessionInstaller());
    }
}
