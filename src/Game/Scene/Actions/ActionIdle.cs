namespace Quillfen.Tallyvale.Actions;

/// <summary>Does nothing and never ends.</summary>
public sealed class ActionIdle : ActionBase
{
    public static readonly ActionIdle actionIdle = new();
}
