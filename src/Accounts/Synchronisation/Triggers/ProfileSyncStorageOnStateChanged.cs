using Zumlo.Synchronization;

namespace Quillfen.AccountServices.Profiles.Synchronization;

/// <summary>Sends every saved game of the student who plays to the cloud.</summary>
public sealed class ProfileSyncStorageOnStateChanged(IProfileSessionManager profileSession) : GameOnSave(profileSession);
