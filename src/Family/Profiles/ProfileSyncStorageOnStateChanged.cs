using Zumlo.Synchronization;

namespace ZumloFamily.Profiles;

/// <summary>Sends every saved game of the child who plays to the cloud.</summary>
public sealed class ProfileSyncStorageOnStateChanged(IProfileSessionManager profileSession) : GameOnSave(profileSession);
