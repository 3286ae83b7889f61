namespace Vexo.NumberSentenceToSpeech;

/// <summary>The game does not speak this language.</summary>
public sealed class LanguageSupportException(string message) : Exception(message);

/// <summary>The language has no clips; English is ready in its place.</summary>
public sealed class InitializeLanguageException(string message) : Exception(message);

public sealed class AudioClipLoadException(string message) : Exception(message);
