namespace Quillfen.Tallyvale;

/// <summary>
/// Shows and hides a view through the bool "visible" of an animator.
/// Nothing in the game uses this file. Its views come and go by <see cref="Widgets.Fading"/>.
/// </summary>
public sealed class ViewAnimator(Animator animator) : ViewHandler, IViewInitializer
{
    public Animator Animator => animator;

    public void Initialize(bool visible) => animator.SetBool("visible", visible);

    public override IEnumerator<Wait?> SetVisibleAnimation(bool visible)
    {
        Initialize(visible);
        yield return Wait.EndOfFrame;
        yield return Wait.Seconds(animator.StateLength);
    }
}

/// <summary>Lets a view be hit only while it is visible.</summary>
public sealed class ViewColliderHandler : ViewHandler, IViewInitializer
{
    Collider? collider;

    protected override void OnStarted() => collider ??= Get<BoxCollider>();

    public void Initialize(bool visible)
    {
        collider = Get<BoxCollider>();
        collider?.Enabled = visible;
    }

    public override IEnumerator<Wait?> SetVisibleAnimation(bool visible)
    {
        collider?.Enabled = visible;
        yield return null;
    }
}

/// <summary>Shows some views along with its own, and hides others meanwhile.</summary>
public sealed class ViewCompositor : ViewHandler
{
    public readonly List<ViewComposite> includes = [], excludes = [];
    bool initialized;

    protected override void OnStarted() => initialized = true;

    public override IEnumerator<Wait?> SetVisibleAnimation(bool visible)
    {
        if (initialized)
        {
            includes.ForEach(composite => composite.Follow(visible, visible));
            excludes.ForEach(composite => composite.Follow(visible, !visible));
        }
        yield return null;
    }

    public sealed class ViewComposite(View view, ViewComposite.Mode mode = ViewComposite.Mode.RespectState)
    {
        public enum Mode
        {
            /// <summary>Afterwards the view is as it was before.</summary>
            RespectState = 0,
            ForceState = 1,
        }

        bool refresh, remembered;

        internal void Follow(bool isShown, bool target)
        {
            if (mode == Mode.ForceState)
                view.SetVisible(target);
            else if (isShown)
            {
                (refresh, remembered) = (true, view.Visible);
                view.SetVisible(target);
            }
            else if (refresh)
            {
                refresh = false;
                view.SetVisible(remembered);
            }
        }
    }
}
