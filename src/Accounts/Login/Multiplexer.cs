namespace Quillfen.AccountServices;

/// <summary>Stands for one of several services, chosen anew at each call.</summary>
public abstract class Multiplexer<T>
{
    public T Delegate => Select();

    protected abstract T Select();
}
