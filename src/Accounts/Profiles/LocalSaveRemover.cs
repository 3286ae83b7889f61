using Vexo.Persistence;

namespace Quillfen.AccountServices;

/// <summary>Deletes the saved game of a local profile with the profile. That of any other is its synchronizer's business.</summary>
public sealed class LocalSaveRemover(IProfileManager profileManager) : IInitializable, IDisposable
{
    public void Initialize() => profileManager.onRemoved += OnRemoved;
    public void Dispose() => profileManager.onRemoved -= OnRemoved;

    static void OnRemoved(IProfile profile)
    {
        if (!profile.IsOnline())
            Delete(profile);
    }

    /// <summary>Whether or not the cloud has the game.</summary>
    public static void Delete(IProfile profile)
    {
        try
        {
            new SafeFile(StorageUtility.GetProfileSavePath(profile.Id)).DeleteWithoutTrace();
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException)
        {
            Log.Warning($"The saved game of {profile} could not be deleted: {e.Message}");
        }
    }
}
