namespace Quillfen.Engine;

/// <summary>The systems that a game may have to tell apart.</summary>
public enum Platform { Other, Windows, Mac, Linux, IPhone, Android }
