namespace Quillfen.SceneFieldUtility;

/// <summary>Names a scene in settings.</summary>
public sealed class SceneField(string sceneName = "") : IEquatable<SceneField>, ICloneable
{
    public string SceneName { get; } = sceneName;

    /// <summary>The scene of that name, as long as it is loaded.</summary>
    public Scene? Scene => World.Current.Scenes.All.FirstOrDefault(scene => scene.Name == SceneName);

    public static implicit operator string?(SceneField? field) => field?.SceneName;

    public SceneField Clone() => new(SceneName);
    object ICloneable.Clone() => Clone();

    public bool Equals(SceneField? other) => other?.SceneName == SceneName;
    public override bool Equals(object? obj) => Equals(obj as SceneField);
    public override int GetHashCode() => SceneName.GetHashCode(StringComparison.Ordinal);
    public override string ToString() => SceneName;
}
