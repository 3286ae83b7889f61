namespace Zumlo.Synchronization;

/// <summary>Makes one thing for each argument.</summary>
public interface IFactory<in TArgument, out T>
{
    T Create(TArgument argument);
}
