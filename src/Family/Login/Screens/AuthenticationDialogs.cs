using UserDialogSystem;

namespace Zumlo.Family.Login;

public enum AuthenticationChoicesDialogResult { Login = 0, Signup = 1, Skip = 2 }

public enum AuthenticationBenefitsDialogResult { Login = 0, SignUp = 1, Skip = 2 }

/// <summary>Sign in, sign up, or not now. Only its three buttons answer it.</summary>
public abstract class AuthenticationDialog<T>(T login, T signUp, T skip) : UserDialog<T>
{
    readonly Button loginButton = new(), signUpButton = new(), skipButton = new();

    protected SceneObject Build(string titleKey, string messageKey, SceneObject picture) => Overlay(
        Dialog(new LocalizeText(titleKey), 10.6f,
            picture,
            Paragraph(new LocalizeText(messageKey)),
            Row(
                Button(loginButton, new LocalizeText("auth_log_in"), ButtonColour.Green).AtLeast(3.6f),
                Button(signUpButton, new LocalizeText("auth_sign_up"), ButtonColour.Gold).AtLeast(3.6f)
            ).Gap(0.4f).Margin(new(0, 0.1f, 0, 0)),
            Button(skipButton, new LocalizeText("auth_skip"), size: ButtonSize.Small).AtLeast(2.4f))
    ).Named(GetType().Name).Fading(this);

    protected override void OnRequestSubscribed(IObserver<T> observer, Dictionary<string, object?> parameters)
    {
        Listen(loginButton.Clicked, () => Answer(login));
        Listen(signUpButton.Clicked, () => Answer(signUp));
        Listen(skipButton.Clicked, () => Answer(skip));
    }

    protected override void OnRequestDisposed() => RemoveListeners();

    protected override void OnRequestEscaped() { }
}

/// <summary>Tells what an account is good for: a home on the tree for every child.</summary>
public sealed class AuthenticationChoicesDialog()
    : AuthenticationDialog<AuthenticationChoicesDialogResult>(AuthenticationChoicesDialogResult.Login, AuthenticationChoicesDialogResult.Signup, AuthenticationChoicesDialogResult.Skip)
{
    public SceneObject Build() => Build("auth_choices_title", "auth_choices_message",
        Row(((string[])["5", "3-happy", "1-happy", "2", "4"]).Select(static friend => Picture($"nubos/nubo-{friend}", 0.8f).Align(0.5f, 0))).Gap(0.1f));
}

/// <summary>After "not now": tells what can be lost without one.</summary>
public sealed class AuthenticationBenefitsDialog()
    : AuthenticationDialog<AuthenticationBenefitsDialogResult>(AuthenticationBenefitsDialogResult.Login, AuthenticationBenefitsDialogResult.SignUp, AuthenticationBenefitsDialogResult.Skip)
{
    public SceneObject Build() => Build("auth_benefits_title", "auth_benefits_message", Picture("family/login/login-waiting", 0.75f));
}

public sealed class AuthenticationChoicesDialogProvider() : UserDialogProvider<AuthenticationChoicesDialogResult>(nameof(AuthenticationChoicesDialog))
{
    protected override void OnCreated() => World.Resources.DefineTemplate(nameof(AuthenticationChoicesDialog), static _ => new AuthenticationChoicesDialog().Build());
}

public sealed class AuthenticationBenefitsDialogProvider() : UserDialogProvider<AuthenticationBenefitsDialogResult>(nameof(AuthenticationBenefitsDialog))
{
    protected override void OnCreated() => World.Resources.DefineTemplate(nameof(AuthenticationBenefitsDialog), static _ => new AuthenticationBenefitsDialog().Build());
}

public static class AuthenticationChoicesDialogExtension
{
    public static IObservable<AuthenticationChoicesDialogResult> RequestAuthenticationChoices(this IUserDialogManager manager) => manager.Request<AuthenticationChoicesDialogResult>();
}

public static class AuthenticationBenefitsDialogExtension
{
    public static IObservable<AuthenticationBenefitsDialogResult> RequestAuthenticationBenefits(this IUserDialogManager manager) => manager.Request<AuthenticationBenefitsDialogResult>();
}
