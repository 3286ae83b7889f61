namespace Quillfen.Engine;

/// <summary>One flying picture as it is to be drawn now, in world units and radians.</summary>
public readonly record struct Particle(string Picture, Vector3 Position, float Size, float Angle, Colour Colour);
