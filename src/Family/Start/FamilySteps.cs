namespace Zumlo.Family;

/// <summary>The screens between which the start and the parents' area lead.</summary>
public sealed record FamilySteps(ScreenController Loading, ScreenController Login, SharedLoginScreenViewController SharedLogin, ScreenController Profiles)
{
    /// <summary>The station with all of them, none yet shown, and the flow that launches them.</summary>
    public static IEnumerable<SceneObject> Build(Func<FamilySteps, ZumloFamilyIntroController> flow)
    {
        var (loading, login, sharedLogin) = (new LoadingScreenViewController(), new LoginScreenViewController(), new SharedLoginScreenViewController());
        var profiles = GameProfileScreen.Build(new ZumloFamilyAppsHubButton().Build());
        return
        [
            Station.Landscape(),
            loading.Build(),
            login.Build(),
            sharedLogin.Build(),
            profiles,
            new("Flow") { flow(new(loading, login, sharedLogin, profiles.Get<GameProfileScreenController>()!)) },
        ];
    }
}
