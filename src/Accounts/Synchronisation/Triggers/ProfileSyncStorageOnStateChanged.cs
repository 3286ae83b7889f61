using Zumlo.Synchronization;

namespace Quillfen.AccountServices.Profiles.Synchronization;

/// <summary>At school a game that could not be sent is no fault.</summary>
public sealed class ProfileSyncStorageOnStateChanged(IProfileSessionManager profileSession) : GameOnSave<ProfileStateCloudSynchronizer>(profileSession)
{
    protected override void Forget(Task sending) => sending.ForgetSynchronization();
}
