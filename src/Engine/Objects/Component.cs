using System.Diagnostics.CodeAnalysis;

namespace Quillfen.Engine;

/// <summary>A behaviour of a scene object. Its hooks run in the order in which they stand here.</summary>
[SuppressMessage("Design", "CA1001", Justification = "A token source without a timer holds nothing to free.")]
public abstract class Component
{
    SceneObject? owner;
    CancellationTokenSource? life;
    bool enabled = true;

    internal readonly ComponentHooks Hooks;
    internal bool IsCreated, IsRunning, IsStarted;

    protected Component() => Hooks = ComponentHooks.Of(GetType());

    /// <summary>The object that carries this component.</summary>
    public SceneObject Owner
    {
        get => owner ?? throw new InvalidOperationException($"{GetType().Name} belongs to no object yet. Add it to one first.");
        internal set => owner = value;
    }

    public World World => Owner.World;

    private protected bool HasOwner => owner != null;

    /// <summary>False once the component or its object was destroyed.</summary>
    public bool IsAlive { get; internal set; } = true;

    /// <summary>Cancelled when the component is destroyed. Hand it to everything that the component awaits.</summary>
    public CancellationToken LifeToken => IsAlive ? (life ??= new()).Token : new(canceled: true);

    /// <summary>A disabled component gets no frames; its routines go on.</summary>
    public bool Enabled
    {
        get => enabled;
        set
        {
            if (enabled == value)
                return;
            enabled = value;
            owner?.OnComponentSwitched(this);
        }
    }

    protected virtual void OnCreated() { }
    protected virtual void OnEnabled() { }
    protected virtual void OnStarted() { }
    protected virtual void OnFixedStep() { }
    protected virtual void OnFrame() { }
    protected virtual void OnLateFrame() { }
    protected virtual void OnDisabled() { }
    protected virtual void OnDestroyed() { }
    protected virtual void OnPaused(bool paused) { }
    protected virtual void OnFocused(bool focused) { }
    protected virtual void OnQuit() { }
    protected virtual void OnBecameVisible() { }
    protected virtual void OnBecameInvisible() { }
    protected virtual void OnTriggerEntered(Collider other) { }
    protected virtual void OnTriggerLeft(Collider other) { }

    /// <summary>The engine's own part of being enabled: entering the lists of what is drawn, hit or heard.</summary>
    private protected virtual void OnEntered() { }
    private protected virtual void OnLeft() { }

    /// <summary>The engine's own step between the routines and the late hooks: animators, particles, sound.</summary>
    private protected virtual void OnMotion() { }

    public T? Get<T>() where T : class => Owner.Get<T>();

    /// <summary>The same for a setter, which an initialiser calls before there is an object.</summary>
    private protected T? Beside<T>() where T : class => owner?.Get<T>();

    /// <summary>Starts a routine; its first step runs at once.</summary>
    public Routine Run(IEnumerator<Wait?> steps) => World.Routines.Start(this, steps);

    public void StopRoutines() => World.Routines.StopAll(this);

    /// <summary>Removes this component alone at the end of the frame.</summary>
    public void Destroy() => World.Removals.Add(this);

    public override string ToString() => owner == null ? GetType().Name : $"{owner.Path}: {GetType().Name}";

    internal void Call(Hook hook)
    {
        if ((Hooks.Overridden & hook) == 0)
            return;
        try
        {
            switch (hook)
            {
                case Hook.Created: OnCreated(); break;
                case Hook.Entered: OnEntered(); break;
                case Hook.Enabled: OnEnabled(); break;
                case Hook.Started: OnStarted(); break;
                case Hook.FixedStep: OnFixedStep(); break;
                case Hook.Frame: OnFrame(); break;
                case Hook.Motion: OnMotion(); break;
                case Hook.LateFrame: OnLateFrame(); break;
                case Hook.Disabled: OnDisabled(); break;
                case Hook.Left: OnLeft(); break;
                case Hook.Destroyed: OnDestroyed(); break;
                case Hook.Quit: OnQuit(); break;
                case Hook.BecameVisible: OnBecameVisible(); break;
                case Hook.BecameInvisible: OnBecameInvisible(); break;
                default: throw new ArgumentOutOfRangeException(nameof(hook), hook, "This hook takes an argument.");
            }
        }
        catch (Exception e)
        {
            Log.Fault(e, $"{hook} of {this}");
        }
    }

    internal void EndLife()
    {
        try
        {
            life?.Cancel();
        }
        catch (AggregateException e)
        {
            Log.Fault(e, $"the end of {this}");
        }
    }

    internal void CallPaused(bool paused) => Guard(Hook.Paused, static (c, value) => c.OnPaused(value), paused);
    internal void CallFocused(bool focused) => Guard(Hook.Focused, static (c, value) => c.OnFocused(value), focused);
    internal void CallTriggerEntered(Collider other) => Guard(Hook.TriggerEntered, static (c, value) => c.OnTriggerEntered(value), other);
    internal void CallTriggerLeft(Collider other) => Guard(Hook.TriggerLeft, static (c, value) => c.OnTriggerLeft(value), other);

    /// <summary>For the engine's own work with a component: a fault ends only this call, and the answer is then no.</summary>
    internal static bool Try<TComponent, T>(TComponent component, string what, T argument, Func<TComponent, T, bool> call) where TComponent : Component
    {
        try
        {
            return call(component, argument);
        }
        catch (Exception e)
        {
            Log.Fault(e, $"{what} of {component}");
            return false;
        }
    }

    internal static void Try<TComponent, T>(TComponent component, string what, T argument, Action<TComponent, T> call) where TComponent : Component =>
        Try(component, what, (call, argument), static (component, work) =>
        {
            work.call(component, work.argument);
            return true;
        });

    void Guard<T>(Hook hook, Action<Component, T> call, T argument)
    {
        if ((Hooks.Overridden & hook) != 0)
            Try(this, hook.ToString(), argument, call);
    }
}
