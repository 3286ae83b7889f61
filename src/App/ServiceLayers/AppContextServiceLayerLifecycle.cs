namespace Quillfen.Tallyvale;

/// <summary>Shows the service layer to code that gets no services handed in, for as long as the application lives.</summary>
public sealed class AppContextServiceLayerLifecycle(IAppContextServiceLayer appContextServiceLayer) : IInitializable, IDisposable
{
    public void Initialize() => AppContextLayerHelper.implementation = appContextServiceLayer;

    public void Dispose() => AppContextLayerHelper.implementation = null;
}
