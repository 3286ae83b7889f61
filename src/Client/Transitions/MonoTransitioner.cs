using Autofac;
using Quillfen.Tallyvale;

namespace Quillfen.Transitions;

/// <summary>A cover that is an object of a scene.</summary>
public abstract class MonoTransitioner : Component, ITransitioner
{
    public abstract Task Intro(CancellationToken token = default);
    public abstract Task Outro(CancellationToken token = default);

    public void IntroTest() => Intro().Forget($"intro of {this}");
    public void OutroTest() => Outro().Forget($"outro of {this}");
}

/// <summary>Covers by the clips of an animator. Nothing in the game uses this class.</summary>
public sealed class AnimatorTransitioner(Animator animator, string introTrigger, string outroTrigger) : MonoTransitioner
{
    public float introDuration = 0.4f, outroDuration = 0.4f;

    public override Task Intro(CancellationToken token = default) => Play(introTrigger, introDuration, token);
    public override Task Outro(CancellationToken token = default) => Play(outroTrigger, outroDuration, token);

    Task Play(string trigger, float duration, CancellationToken token)
    {
        animator.SetTrigger(trigger);
        return After.Seconds(duration, token);
    }
}

/// <summary>Covers with a view. Only its own end cancels its waits. Nothing in the game uses this class.</summary>
public sealed class ViewTransitioner(View view) : MonoTransitioner
{
    public float introDuration = 0.3f, outroDuration = 0.3f;

    public override Task Intro(CancellationToken token = default) => Play(true, introDuration);
    public override Task Outro(CancellationToken token = default) => Play(false, outroDuration);

    Task Play(bool visible, float duration)
    {
        view.SetVisible(visible);
        return After.Seconds(duration, LifeToken);
    }
}

/// <summary>Makes a cover of a scene the transitioner of that scene's container. Nothing in the game uses this class.</summary>
public sealed class TransitionerMonoInstaller(MonoTransitioner transitioner) : Module
{
    protected override void Load(ContainerBuilder builder) => builder.RegisterInstance(transitioner).As(transitioner.GetType()).AsImplementedInterfaces();
}
