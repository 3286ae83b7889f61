namespace Quillfen.Tallyvale.Actions;

/// <summary>Does nothing and never ends. Nothing in the game uses this class.</summary>
public sealed class ActionIdle : ActionBase
{
    public static readonly ActionIdle actionIdle = new();
}
