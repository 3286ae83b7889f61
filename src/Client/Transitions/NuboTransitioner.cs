namespace Quillfen.Transitions.NuboWall;

/// <summary>A wall of number characters. They slide in from below and above, and each two that meet make ten.</summary>
public sealed class NuboTransitioner(Camera cam, SceneObject root) : MonoTransitioner
{
    const string Layer = "NuboWall";
    const int Ten = 10;
    const float MoveTime = 0.15f, ColumnDelay = 0.25f * MoveTime, LongestWait = 2;

    /// <summary>The resource paths of each number's cries.</summary>
    public static readonly IReadOnlyDictionary<int, string[]> NuboReactionSounds = new[] { 9, 4, 4, 5, 3, 5, 6, 4, 8, 6 }.Index().ToDictionary(
        static number => number.Index + 1,
        static number => Enumerable.Range(1, number.Item).Select(take => $"Sounds/NUBO {number.Index + 1:00}_REAC {take:00}").ToArray());

    /// <summary>From one to nine: each is one unit wide, as high as its number, and stands on its origin.</summary>
    public string[] numTextures = [.. Enumerable.Range(1, 9).Select(static value => $"family/wall/wall-{value}")];

    public AudioClip? nuboTogetherSound;
    public float nuboTogetherSoundVolume = 0.1f, nuboReacSoundVolume = 0.05f;
    public AnimationCurve introEase = new((0, 0), (0.4f, 0.7f), (1, 1)), outroEase = new((0, 0), (0.6f, 0.3f), (1, 1));

    readonly List<Nubo> numsDown = [], numsUp = [];
    readonly SceneObject barrier = new("Barrier", active: false) { new Modal { Level = ModalLevel.Cover } };

    sealed record Nubo(SceneObject Thing, Vector3 Hidden, Vector3 Shown);

    /// <summary>The wall with a camera of its own: it covers all others, whatever they look at.</summary>
    public static Template Template { get; } = new("NuboWall", static _ =>
    {
        var (camera, wall) = (new Camera { Number = 100, OnlyLayer = Layer }, new SceneObject("Wall"));
        return new("NuboWall", z: -20) { camera, new NuboTransitioner(camera, wall), wall };
    });

    protected override void OnCreated() => Owner.Add(barrier);

    protected override void OnFrame()
    {
        root.Position = cam.Owner.Position + new Vector3(0, 0, 0.5f);
        // A window that is widened behind the wall must not look past it.
        if (numsDown.Count > 0)
            root.LocalScale = new(Math.Max(1, cam.HalfWidth / (numsDown[^1].Shown.X + 0.5f)), 1, 1);
    }

    public override async Task Intro(CancellationToken token = default)
    {
        barrier.Active = true;
        StopRoutines();
        CreateList();
        await World.Pictures.Ready(root, LifeToken);
        await Slide(goesIn: true);
    }

    public override async Task Outro(CancellationToken token = default)
    {
        // The scene beneath has its pictures before it is seen. It asks for them when it is first drawn.
        var latest = Clock.Time + LongestWait;
        await After.NextFrame(LifeToken);
        await After.Until(() => World.Pictures.AreShown || Clock.Time > latest, LifeToken);
        World.Pictures.TidyBehindCover();
        await Slide(goesIn: false);
        barrier.Active = false;
    }

    public void PlaySound()
    {
        if (nuboTogetherSound == null)
            Log.Warning("m_NuboTogetherSound not defined");
        else
            Play(nuboTogetherSound, default, nuboTogetherSoundVolume);
    }

    public void PlaySound(int value, Vector3 position)
    {
        if (!NuboReactionSounds.TryGetValue(value, out var paths))
        {
            Log.Error($"{value} doesn't exist. Using 1");
            paths = NuboReactionSounds[1];
        }
        PlaySound(paths[Chance.Whole(0, paths.Length)], position, nuboReacSoundVolume);
    }

    public void PlaySound(string path, Vector3 position, float volume)
    {
        if (World.Resources.Clip(path) is { } clip)
            Play(clip, position, volume);
        else
            Log.Error($"{path} : does not exist");
    }

    void Play(AudioClip clip, Vector3 position, float volume) =>
        World.Scenes.Lasting.Add(new(clip.Name, position.X, position.Y, position.Z) { new AudioSource { Clip = clip, Volume = volume, PlaysWhenEnabled = true } })
            .Destroy(clip.Length);

    /// <summary>The lower numbers go up and down between one and nine.</summary>
    void CreateList()
    {
        while (root.Children is [.., var last])
            last.DestroyNow();
        numsDown.Clear();
        numsUp.Clear();
        var (edge, shape) = (cam.HalfHeight, World.Screen.Shape);
        var half = (int)MathF.Ceiling(Math.Max(edge * shape, edge / shape)) + 1;
        var step = Chance.Between(0, 1) >= 0.5f ? 1 : -1;
        var lower = Chance.Whole(1, Ten);
        for (var x = -half; x < half; x++)
        {
            step = lower >= 9 ? -1 : lower <= 1 ? 1 : step;
            lower += step;
            var upper = Ten - lower;
            numsDown.Add(CreateNums(lower, x, hidden: -edge - lower, shown: -edge));
            numsUp.Add(CreateNums(upper, x, hidden: edge, shown: edge - upper));
        }
    }

    Nubo CreateNums(int value, float x, float hidden, float shown)
    {
        var thing = new SceneObject($"Nubo {value}", x, hidden) { new Sprite(numTextures[value - 1]) };
        thing.Layer = cam.OnlyLayer ?? root.Layer;
        root.Add(thing);
        return new(thing, thing.LocalPosition, new(x, shown, 0));
    }

    /// <summary>Done when the last column has arrived.</summary>
    Task Slide(bool goesIn)
    {
        StopRoutines();
        Routine? last = null;
        for (var i = 0; i < numsDown.Count; i++)
        {
            Run(NuboAnimation(numsDown[i], i * ColumnDelay, goesIn));
            last = Run(NuboAnimation(numsUp[i], i * ColumnDelay, goesIn));
        }
        return last?.Ended() ?? Task.CompletedTask;
    }

    IEnumerator<Wait?> NuboAnimation(Nubo nubo, float delay, bool goesIn)
    {
        var (from, to, ease) = goesIn ? (nubo.Hidden, nubo.Shown, introEase) : (nubo.Shown, nubo.Hidden, outroEase);
        yield return Wait.Seconds(delay);
        for (var elapsed = 0f; elapsed < MoveTime; elapsed += Clock.Delta)
        {
            nubo.Thing.LocalPosition = Vector3.Lerp(from, to, Math.Clamp(ease.Evaluate(elapsed / MoveTime), 0, 1));
            yield return null;
        }
        nubo.Thing.LocalPosition = to;
    }
}
