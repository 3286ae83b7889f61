using Quillfen.Accessibility;

namespace Quillfen.AccountServices;

/// <summary>For what belongs on phones and tablets, or everywhere else. Nothing in the game uses this class.</summary>
public sealed class MobileModeComponent : ModeComponent
{
    public bool shouldBeActiveOnMobile = true;

    public override bool ShouldBeActive() => (World.Application.Platform is Platform.Android or Platform.IPhone) == shouldBeActiveOnMobile;
}

/// <summary>Nothing in the game uses this class.</summary>
public sealed class RuntimePlatformModeComponent : ModeComponent
{
    /// <summary>Empty: everywhere.</summary>
    public List<Platform> enableMask = [];
    public List<Platform> disableMask = [];

    public override bool ShouldBeActive() =>
        (enableMask.Count == 0 || enableMask.Contains(World.Application.Platform)) && !disableMask.Contains(World.Application.Platform);
}

/// <summary>For what needs an edition with a screen reader.</summary>
public sealed class AccessibilityModeComponent(AccessibilityManager manager) : ModeComponent
{
    public bool shouldDisableWithAccessibility;

    public override bool ShouldBeActive() => !manager.UseStub && !shouldDisableWithAccessibility;
}

public sealed class LoginAccessModeComponent(LoginAccessMode loginAccessMode) : ModeComponent
{
    public List<LoginAccessMode> enableMask = [];

    public override bool ShouldBeActive() => enableMask.Contains(loginAccessMode);
}

/// <summary>Nothing in the game uses this class.</summary>
public sealed class UserTypeModeComponent(IUserTypeManager userTypeManager) : ModeComponent
{
    public List<UserType> enableMask = [];

    public override bool ShouldBeActive() => enableMask.Contains(userTypeManager.UserType);
}

/// <summary>For what only a student of a class has, or only a local profile.</summary>
public sealed class OnlineProfileModeComponent(IProfile profile) : ModeComponent
{
    public bool shouldDisableWithOnlineProfile;

    public override bool ShouldBeActive() => profile.IsOnline() ^ shouldDisableWithOnlineProfile;
}

/// <summary>Hides what cannot work where the game runs in a web page. Nothing in the game uses this class.</summary>
public sealed class NotForWebGL : Component
{
    protected override void OnEnabled()
    {
        if (OperatingSystem.IsBrowser())
            Owner.Active = false;
    }
}
