namespace Zumlo.Synchronization;

/// <summary>Anything that makes things.</summary>
public interface IFactory;

/// <summary>Makes a new thing whenever it is asked.</summary>
public interface IFactory<out T> : IFactory
{
    T Create();
}

/// <summary>Makes one thing for each argument.</summary>
public interface IFactory<in TArgument, out T> : IFactory
{
    T Create(TArgument argument);
}

public sealed class FuncFactory<T>(Func<T> func) : IFactory<T>
{
    public T Create() => func();
}

public sealed class FuncFactory<TArgument, T>(Func<TArgument, T> func) : IFactory<TArgument, T>
{
    public T Create(TArgument argument) => func(argument);
}
