namespace Quillfen.Transitions;

/// <summary>Covers with a copy of a template, which outlives the scenes that come and go beneath it.</summary>
public sealed class SceneTransitioner(SceneTransitioner.Settings settings) : ITransitioner
{
    public sealed record Settings
    {
        /// <summary>Names a template that has a <see cref="MonoTransitioner"/> on its root.</summary>
        public string resourcePath = "";

        /// <summary>Goes before the path.</summary>
        public Template? template;

        /// <summary>Whether what is no longer used is freed after uncovering.</summary>
        public bool unloadAssets;
    }

    MonoTransitioner? transitioner;

    /// <summary>A cover that is still there, since what it hid has failed, makes way for the new one.</summary>
    public async Task Intro(CancellationToken token = default)
    {
        var before = transitioner;
        var cover = transitioner = Copy();
        try
        {
            await cover.Intro(token);
        }
        finally
        {
            Destroy(before);
        }
    }

    /// <summary>Without a cover there is nothing to do.</summary>
    public async Task Outro(CancellationToken token = default)
    {
        if (transitioner is not { IsAlive: true } cover)
            return;
        await cover.Outro(token);
        if (settings.unloadAssets)
            await World.Current.UnloadUnusedAssets();
        Destroy(cover);
        if (transitioner == cover)
            transitioner = null;
    }

    MonoTransitioner Copy()
    {
        var template = settings.template ?? World.Current.Resources.Template(settings.resourcePath)
            ?? throw new InvalidOperationException($"There is no transition \"{settings.resourcePath}\".");
        var copy = template.Copy();
        if (copy.Get<MonoTransitioner>() is not { } cover)
        {
            copy.DestroyNow();
            throw new InvalidOperationException($"The template \"{template.Name}\" is no transition.");
        }
        copy.OutliveScenes();
        return cover;
    }

    static void Destroy(MonoTransitioner? cover) => cover?.Owner.DestroyNow();
}

/// <summary>The same as a component. Nothing in the game uses this class.</summary>
public sealed class SceneMonoTransitioner(SceneTransitioner.Settings settings) : MonoTransitioner
{
    readonly SceneTransitioner sceneTransitioner = new(settings);

    public override Task Intro(CancellationToken token = default) => sceneTransitioner.Intro(token);
    public override Task Outro(CancellationToken token = default) => sceneTransitioner.Outro(token);
}

/// <summary>The same for settings. Its cover is gone before unused things are freed, and so goes with them.</summary>
public sealed class ScriptableSceneTransitioner(SceneTransitioner.Settings settings) : ITransitioner
{
    readonly SceneTransitioner sceneTransitioner = new(settings with { unloadAssets = false });

    public Task Intro(CancellationToken token = default) => sceneTransitioner.Intro(token);

    public async Task Outro(CancellationToken token = default)
    {
        await sceneTransitioner.Outro(token);
        if (settings.unloadAssets)
            await World.Current.UnloadUnusedAssets();
    }
}
