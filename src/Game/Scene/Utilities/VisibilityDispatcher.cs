namespace Quillfen.Tallyvale.Utilities;

/// <summary>Tells others when the object comes into view and when it leaves it.</summary>
public sealed class VisibilityDispatcher : Component
{
    public event Action? onBecameInvisible;
    public event Action? onBecameVisible;

    protected override void OnBecameInvisible() => onBecameInvisible?.Invoke();
    protected override void OnBecameVisible() => onBecameVisible?.Invoke();
}
