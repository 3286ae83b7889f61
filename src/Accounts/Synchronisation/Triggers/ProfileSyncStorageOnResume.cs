using Zumlo.Synchronization;

namespace Quillfen.AccountServices.Profiles.Synchronization;

/// <summary>At school several students may be looked after at once.</summary>
public sealed class ProfileSyncStorageOnResume(
    IApplicationEventManager applicationEventManager,
    Lazy<SpinnerView> spinnerView,
    IProfileSessionManager profileSession,
    ProfileSyncStorageOnResume.Settings? settings = null)
    : GameReplacement(profileSession, settings, patience: 5), IApplicationResumeHandler
{
    protected override SpinnerView Spinner => spinnerView.Value;

    public override void Initialize() => applicationEventManager.Add(this);

    public override void Dispose()
    {
        base.Dispose();
        applicationEventManager.Remove(this);
    }

    public void OnApplicationResume(TimeSpan inactivity) => ComeBack(inactivity);

    protected override Task WaitForTurn(CancellationToken token) => After.Until(() => Spinner.Sources is [var first, ..] && first == this, token);

    protected override Task Reload(IProfileSession session, IProfilePlaySession play)
    {
        Log.Info($"===> {nameof(ProfileSyncStorageOnResume)} for {Cloud.GetType().Name}: restoring a newer version, reload session");
        Spinner.SetVisible(false, this);
        return session.Reload();
    }
}
