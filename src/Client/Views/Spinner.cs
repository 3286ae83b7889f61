namespace Quillfen.Tallyvale;

/// <summary>Moves its items round and round, each to the place where the next one began.</summary>
public sealed class Spinner(params Rect[] items) : Component
{
    public float duration = 0.5f, pause = 0.1f;
    public bool loop = true;
    public AnimationCurve ease = new((0, 0), (1, 1));

    Vector2[] anchorsMin = [], anchorsMax = [];
    int iteration;

    protected override void OnCreated() =>
        (anchorsMin, anchorsMax) = (Array.ConvertAll(items, static item => item.AnchorMin), Array.ConvertAll(items, static item => item.AnchorMax));

    protected override void OnEnabled() => Run(Play());
    protected override void OnDisabled() => StopRoutines();

    IEnumerator<Wait?> Play()
    {
        do
        {
            iteration = (iteration + 1) % Math.Max(items.Length, 1);
            for (var k = 0; k < items.Length; k++)
                Run(Move(items[k], (iteration + k) % items.Length));
            yield return Wait.Seconds(duration + pause);
        }
        while (loop);
    }

    IEnumerator<Wait?> Move(Rect item, int slot)
    {
        var (min, max) = (item.AnchorMin, item.AnchorMax);
        for (float elapsed = 0, progress = 0; progress < 1;)
        {
            elapsed += Clock.Delta;
            progress = elapsed < duration ? elapsed / duration : 1;
            var share = Math.Clamp(ease.Evaluate(progress), 0, 1);
            (item.AnchorMin, item.AnchorMax) = (Vector2.Lerp(min, anchorsMin[slot], share), Vector2.Lerp(max, anchorsMax[slot], share));
            yield return null;
        }
    }
}
