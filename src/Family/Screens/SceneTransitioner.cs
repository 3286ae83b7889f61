namespace Zumlo.Family;

/// <summary>Covers the screen for one change of scene, and goes.</summary>
public sealed class SceneTransitioner(View spinnerScreen) : Component
{
    const string Resource = "SceneTransitioner";
    const float Covering = 0.35f, Uncovering = 0.3f, PatienceWithPictures = 2;

    public static void DefineTemplate(Resources resources) => resources.DefineTemplate(Resource, static _ =>
    {
        var cover = new View();
        return new(Resource) { new SceneTransitioner(cover), Station.Cover().Fading(cover, duration: Uncovering) };
    });

    /// <summary>For the load of a scene. Returns at once.</summary>
    public static void Start(Func<Task> operation, float pause = 0) => Start((_, _) => operation(), pause: pause);

    /// <summary>For any work. Returns at once; a failure of the work is logged when the cover has gone.</summary>
    public static void Start(Func<CancellationToken, IProgress<float>?, Task> task, CancellationToken cancellationToken = default,
        IProgress<float>? progress = null, float pause = 0)
    {
        var thing = World.Current.Resources.Template(Resource)!.Copy();
        thing.OutliveScenes();
        var transitioner = thing.Get<SceneTransitioner>()!;
        transitioner.Run(life => transitioner.Play(token => task(token, progress), pause, cancellationToken, life));
    }

    async Task Play(Func<CancellationToken, Task> work, float pause, CancellationToken cancellationToken, CancellationToken life)
    {
        using var linked = CancellationTokenSource.CreateLinkedTokenSource(cancellationToken, life);
        try
        {
            using (World.Input.BlockPointer())
                await World.Pictures.Ready(Owner, linked.Token);
            spinnerScreen.SetVisible(true);
            await After.Seconds(Covering, linked.Token);
            await work(linked.Token);
            await After.Seconds(pause, linked.Token);
        }
        finally
        {
            if (IsAlive)
                await Uncover(life);
        }
    }

    async Task Uncover(CancellationToken token)
    {
        // The new scene's pictures are asked for when it is first drawn.
        var latest = Clock.Time + PatienceWithPictures;
        await After.NextFrame(token);
        await After.Until(() => World.Pictures.AreShown || Clock.Time > latest, token);
        World.Pictures.TidyBehindCover();
        spinnerScreen.SetVisible(false);
        await After.Seconds(Uncovering, token);
        Owner.Destroy();
    }
}
