namespace Quillfen.Tallyvale;

/// <summary>Decides when which swarm flies.</summary>
public sealed class BeeSwarmManager : Component
{
    public bool logicEnabled = true;
    public ScTreasure.StageChoice currentStage;

    public void RegisterSwarm(BeeSwarm swarm, ScTreasure.StageChoice home) { }
    public void LogicUpdate(TimeSpan elapsed) { }
}
