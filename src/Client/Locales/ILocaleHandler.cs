namespace Vexo.Glocalization;

/// <summary>Follows the language. Only the UI locale decides what screens show.</summary>
public interface ILocaleHandler
{
    void OnLocaleSet(Glocale locale, Glocale localeUI);
}

/// <summary>A handler of a higher priority hears of a change first; all others have 0.</summary>
public interface IPrioritizable
{
    int Priority { get; }
}

public static class ILocaleHandlerExtensions
{
    public static int Priority(this ILocaleHandler handler) => (handler as IPrioritizable)?.Priority ?? 0;
}
