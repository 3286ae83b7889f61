namespace Zumlo.Family;

/// <summary>The tester's panel.</summary>
public sealed class QAGUI : Component
{
    /// <summary>Once on, it is passed on to the sister apps.</summary>
    public static bool Active { get; set; }
}
