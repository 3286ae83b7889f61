namespace Quillfen.Tallyvale;

/// <summary>The place for the services of school accounts.</summary>
public static class BackendScriptableInstaller
{
    /// <summary>Which backend they talk to. The application binds one for a developer's product.</summary>
    public sealed class Settings
    {
        public bool useStubs, useDevBackend, isDev;
    }
}
