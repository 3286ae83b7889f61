namespace Quillfen.AccountServices.Utilities;

/// <summary>Lets its object jump out and spring back at every click. Nothing in the game uses this class.</summary>
public sealed class ButtonPunchScale : Component
{
    /// <summary>Without one, that of its own object.</summary>
    public Button? button;

    public float scaleBump = 0.3f, duration = 0.4f, elasticity = 1;
    public int vibrato = 2;

    protected override void OnStarted() => (button ??= Get<Button>())?.Clicked.Subscribe(this, _ => Bump());

    public void Bump() => Owner.Punch(scaleBump, duration, vibrato, elasticity);
}
