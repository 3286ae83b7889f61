using System.Diagnostics.CodeAnalysis;
using Autofac.Builder;
using Autofac.Core;
using Zumlo.Synchronization;

namespace Quillfen.AccountServices;

/// <summary>A module that promises to bind one contract.</summary>
public abstract class StandaloneScriptableInstaller : Module
{
    public abstract Type GetComponentType();

    /// <summary>As a plain module, but the container is not built unless the promise was kept.</summary>
    public void Install(ContainerBuilder container)
    {
        InstallBindings(container);
        container.RegisterCallback(registry =>
        {
            if (!registry.IsRegistered(new TypedService(GetComponentType())))
                throw new InvalidOperationException($"{GetType().Name} does not bind a type {GetComponentType().Name}");
        });
    }

    protected abstract void InstallBindings(ContainerBuilder builder);

    protected sealed override void Load(ContainerBuilder builder) => InstallBindings(builder);
}

public abstract class StandaloneScriptableInstaller<T> : StandaloneScriptableInstaller
{
    public sealed override Type GetComponentType() => typeof(T);
}

/// <summary>The words that installers use most.</summary>
public static class Bindings
{
    /// <summary>One instance, bound to itself and its interfaces.</summary>
    [SuppressMessage("Naming", "CA1720", Justification = "It means one, not the number type.")]
    public static IRegistrationBuilder<T, ConcreteReflectionActivatorData, SingleRegistrationStyle> Single<T>(this ContainerBuilder builder) where T : notnull =>
        builder.RegisterType<T>().AsSelf().AsImplementedInterfaces().SingleInstance();

    /// <summary>This binding gets a <typeparamref name="TGiven"/> where it asks for the contract, whatever all others get.</summary>
    public static IRegistrationBuilder<T, ConcreteReflectionActivatorData, SingleRegistrationStyle> Given<T, TGiven>(
        this IRegistrationBuilder<T, ConcreteReflectionActivatorData, SingleRegistrationStyle> binding, Func<IComponentContext, TGiven> given) =>
        binding.WithParameter(static (parameter, _) => parameter.ParameterType == typeof(TGiven), (_, scope) => given(scope));

    /// <summary>Binds a factory that makes a <typeparamref name="TMade"/> of its argument and the container's services. The caller owns what it gets.</summary>
    public static void Factory<TArgument, TContract, TMade>(this ContainerBuilder builder) where TMade : notnull, TContract
    {
        builder.RegisterType<TMade>().ExternallyOwned();
        builder.RegisterType<ContainerFactory<TArgument, TContract, TMade>>().As<IFactory<TArgument, TContract>>().SingleInstance();
    }

    internal sealed class ContainerFactory<TArgument, TContract, TMade>(Func<TArgument, TMade> make) : IFactory<TArgument, TContract> where TMade : TContract
    {
        public TContract Create(TArgument argument) => make(argument);
    }
}
