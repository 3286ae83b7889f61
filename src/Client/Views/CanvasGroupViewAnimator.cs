namespace Quillfen.Tallyvale;

/// <summary>Fades a view by the group on its object. The view does not wait for the fade.</summary>
public sealed class CanvasGroupViewAnimator : ViewHandler, IViewInitializer
{
    /// <summary>Seconds of a whole fade; one that begins half-way takes half of them.</summary>
    public float duration = 0.4f;
    public AnimationCurve animationCurve = AnimationCurve.Linear;

    Routine? animationRoutine;

    ControlGroup Group => Get<ControlGroup>() ?? throw new InvalidOperationException($"{Owner} has no {nameof(ControlGroup)} to fade.");

    // Hiding ends every routine. A dialog that was about to fade would come back with its screen, and keep all hands off it.
    protected override void OnDisabled()
    {
        if (!Owner.IsActiveInScene && Get<IView>() is { } view && Get<ControlGroup>() != null)
            Initialize(view.Visible);
    }

    public void Initialize(bool visible)
    {
        (Group.Alpha, Group.BlocksPointer) = (visible ? 1 : 0, visible);
        Get<Canvas>()?.Enabled = visible;
    }

    public override IEnumerator<Wait?> SetVisibleAnimation(bool visible)
    {
        animationRoutine?.Stop();
        animationRoutine = Run(Fade(visible));
        yield break;
    }

    IEnumerator<Wait?> Fade(bool visible)
    {
        var group = Group;
        var (from, to) = (group.Alpha, visible ? 1f : 0f);
        var length = duration * Math.Abs(to - from);
        group.BlocksPointer = visible; // a dialog that is going takes no second answer
        if (visible)
            Get<Canvas>()?.Enabled = true;
        for (var elapsed = 0f; elapsed < length;)
        {
            elapsed = Math.Min(elapsed + Clock.Delta, length);
            group.Alpha = float.Lerp(from, to, Math.Clamp(animationCurve.Evaluate(elapsed / length), 0, 1));
            yield return null;
        }
        Initialize(visible);
    }
}
