namespace Quillfen.Tallyvale;

/// <summary>Changes the scene behind a curtain.</summary>
public sealed class ScLoading : Component
{
    public static void LoadLevel(string sceneName) { }
}
