namespace Quillfen.Tallyvale.Utilities;

/// <summary>Nothing in the game uses this class.</summary>
public static class EnumUtility
{
    /// <summary>The value of this name, whatever its case. A name that does not exist is our own mistake and throws.</summary>
    public static T Parse<T>(string text) where T : struct, Enum =>
        Enum.GetNames<T>().FirstOrDefault(name => name.Equals(text, StringComparison.OrdinalIgnoreCase)) is { } found
            ? Enum.Parse<T>(found)
            : throw new ArgumentException($"{typeof(T).Name} has no value \"{text}\".", nameof(text));
}
