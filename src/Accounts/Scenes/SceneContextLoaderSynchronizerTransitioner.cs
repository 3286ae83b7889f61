/*
 * Wraps another scene loader so that a cover closes before each load and lifts after it. For
 * listed scenes it first checks whether the current play session has a newer game to take over; if
 * one is taken, the session is reloaded and the requested scene is not loaded. Otherwise the
 * wrapped loader does its work, the scene becomes active, the cover lifts, and for scenes on a
 * second list unused assets are freed. Unloading goes straight to the wrapped loader.
 */
using Quillfen.AccountServices.Profiles.Synchronization;
using Quillfen.SceneFieldUtility;
using Zumlo.Synchronization;

namespace Quillfen.AccountServices;

/// <summary>
/// Loads scenes behind a cover. Some scenes are the moment to take over a newer game from the cloud, others to free memory.
/// Nothing in the game uses this class. <see cref="GameReplacement"/> takes newer games over.
/// </summary>
public sealed class SceneContextLoaderSynchronizerTransitioner(
    SceneContextLoaderSynchronizerTransitioner.Settings settings,
    ISceneContextLoader enclosed,
    ITransitioner transitioner,
    ISynchronizerManager<IProfile> profileSynchronizerManager,
    IProfileSessionManager profileSessionManager) : ISceneContextLoader
{
    public sealed record Settings(IReadOnlyList<SceneField> syncProfileStateConflictWhenOnLoadedScenes, IReadOnlyList<SceneField> unloadResourcesWhenOnLoadedScenes);

    public Scene? Context => enclosed.Context;
    public SceneManager Registry => enclosed.Registry;

    /// <summary>
    /// Returns null when a reloaded session took the place of the requested scene, so callers must
    /// expect that.
    /// </summary>
    public async Task<ISceneContextLoader?> LoadSceneAsync(string sceneName, LoadSceneMode parameters = LoadSceneMode.Single, LoadSceneRelationship relationship = LoadSceneRelationship.None,
        Action<ContainerBuilder>? extraBindings = null, Action<ContainerBuilder>? extraBindingsLate = null, Action<Task<Scene>>? customOperation = null)
    {
        await transitioner.Intro();
        if (await TrySyncProfileStateConflict(sceneName))
            return null; // the reloaded session brings its own scene, and lifts the cover
        var loader = await enclosed.LoadSceneAsync(sceneName, parameters, relationship, extraBindings, extraBindingsLate, customOperation);
        // The scene is made active while still covered, so the change is not seen.
        if (new SceneField(sceneName).Scene is { } scene)
            Registry.Active = scene;
        await transitioner.Outro();
        // Comes after the cover has lifted, so freeing memory does not prolong it, though the
        // caller's task does wait for it.
        await TryUnloadResources(sceneName);
        return loader;
    }

    public Task UnloadSceneAsync(string sceneName, UnloadSceneOptions options = UnloadSceneOptions.None) => enclosed.UnloadSceneAsync(sceneName, options);

    /// <summary>Whether the session was loaded anew.</summary>
    async Task<bool> TrySyncProfileStateConflict(string sceneName)
    {
        // Asks for a listed scene and a session that is being played; without either, the load
        // goes on as usual and no synchronizer is fetched.
        if (!settings.syncProfileStateConflictWhenOnLoadedScenes.Contains(new(sceneName)) || profileSessionManager.GetCurrent() is not { PlaySession: { } play } session)
            return false;
        var synchronizer = profileSynchronizerManager.GetOrCreate(session.Profile);
        if (!synchronizer.HasNewerGame())
            return false;
        // Play stands still while its game is being replaced. The finally block resumes it on each
        // way out: nothing taken, session reloaded, or an exception.
        play.Pause();
        try
        {
            if (!await synchronizer.TakeNewerGame(CancellationToken.None))
                return false;
            Log.Info($"===> {nameof(SceneContextLoaderSynchronizerTransitioner)} for {synchronizer.GetType().Name}: restoring a newer version, reload session");
            await session.Reload();
            return true;
        }
        catch (Exception e)
        {
            // A failure here is logged and answered with false, so the requested scene still
            // loads.
            Log.Fault(new InvalidOperationException($"Unexpected exception: {e.Message}", e), $"the load of {sceneName}");
            return false;
        }
        finally
        {
            play.Resume();
        }
    }

    Task TryUnloadResources(string sceneName) =>
        settings.unloadResourcesWhenOnLoadedScenes.Contains(new(sceneName)) ? World.Current.UnloadUnusedAssets() : Task.CompletedTask;
}
