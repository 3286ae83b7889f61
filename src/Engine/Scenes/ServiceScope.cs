using Autofac;
using Autofac.Core;

namespace Quillfen.Engine;

/// <summary>
/// A service with work to do once everything is bound. It must be a single instance, bound by its class:
/// a factory that names only an interface hides this step.
/// </summary>
public interface IInitializable
{
    void Initialize();
}

/// <summary>A service with work to do in every frame, before the scene's objects.</summary>
public interface ITickable
{
    void Tick();
}

/// <summary>
/// A container scope whose services are initialised in the order of their binding and stepped every frame.
/// It takes care of its own bindings only: what lies above has its own scope.
/// </summary>
sealed class ServiceScope : IDisposable
{
    readonly List<IComponentRegistration> bindings = [];
    readonly HashSet<object> known = new(ReferenceEqualityComparer.Instance);
    readonly List<ITickable> tickables = [];
    readonly List<ServiceScope> below = [];
    readonly ServiceScope? parent;

    public ServiceScope(Action<ContainerBuilder>? install)
    {
        var builder = new ContainerBuilder();
        Fill(builder, install);
        Scope = builder.Build();
    }

    ServiceScope(ServiceScope parent, Action<ContainerBuilder>? install)
    {
        this.parent = parent;
        Scope = parent.Scope.BeginLifetimeScope(builder => Fill(builder, install));
        parent.below.Add(this);
    }

    public ILifetimeScope Scope { get; }

    public ServiceScope Below(Action<ContainerBuilder>? install) => new(this, install);

    void Fill(ContainerBuilder builder, Action<ContainerBuilder>? install)
    {
        // The container goes on telling of what it makes for itself, and that may belong to a scene below, which goes.
        builder.ComponentRegistryBuilder.Registered += (_, e) =>
        {
            if (Scope == null)
                bindings.Add(e.ComponentRegistration);
        };
        install?.Invoke(builder);
    }

    public void Initialize()
    {
        foreach (var binding in bindings.ToArray())
        {
            var type = binding.Activator.LimitType;
            var isInitializable = type.IsAssignableTo(typeof(IInitializable));
            var isTickable = type.IsAssignableTo(typeof(ITickable));
            if (binding.Sharing != InstanceSharing.Shared || !isInitializable && !isTickable)
                continue;
            var instance = Resolve(binding);
            if (Knows(instance))
                continue; // bound twice, or handed down from above
            known.Add(instance);
            if (instance is ITickable tickable)
                tickables.Add(tickable);
            (instance as IInitializable)?.Initialize();
        }
    }

    bool Knows(object instance) => known.Contains(instance) || parent?.Knows(instance) == true;

    // A scope keeps its single instances under registrations of its own, which share only the id with what was bound.
    object Resolve(IComponentRegistration binding)
    {
        var service = binding.Services.First();
        var registration = Scope.ComponentRegistry.ServiceRegistrationsFor(service).First(one => one.Registration.Id == binding.Id);
        return Scope.ResolveComponent(new ResolveRequest(service, registration, []));
    }

    public void Tick()
    {
        for (var i = 0; i < tickables.Count; i++)
            try
            {
                tickables[i].Tick();
            }
            catch (Exception e)
            {
                Log.Fault(e, $"frame step of {tickables[i].GetType().Name}");
            }
        for (var i = 0; i < below.Count; i++)
            below[i].Tick();
    }

    public void Dispose()
    {
        while (below.Count > 0)
            below[^1].Dispose();
        parent?.below.Remove(this);
        try
        {
            Scope.Dispose();
        }
        catch (Exception e)
        {
            Log.Fault(e, "the end of a service");
        }
    }
}
