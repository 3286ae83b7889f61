/*
 * Keeps each registered swarm together with its own rest timer, its home stage and the state it
 * was last seen in. LogicUpdate moves swarm and timer on, starts a rest when a flight has just
 * ended, and sends the swarm off once it is empty, rested and at home in the current stage.
 * OnEnterStage has to name that stage, since flights depend on it.
 */
using static Quillfen.Tallyvale.Core.ScTreasure;

namespace Quillfen.Tallyvale;

/// <summary>Decides when which swarm flies: only in the stage that is shown, and after a rest that chance chooses.</summary>
public sealed class BeeSwarmManager : Component
{
    /// <summary>False until the child has reached the level that brings bees.</summary>
    public bool logicEnabled = true;

    // Times are in seconds. Chance never draws the upper bound.
    public int minCoolDownDuration = 30, maxCoolDownDuration = 300;
    public int minFlyDuration = 10, maxFlyDuration = 30;
    public int minNbBees = 3, maxNbBees = 15;
    /// <summary>
    /// With 4 and 5 an escape lasts 4 seconds, as the upper bound is never drawn.
    /// </summary>
    public int minEscapeDuration = 4, maxEscapeDuration = 5;

    public readonly List<BeeSwarm> swarms = [];
    public StageChoice currentStage;

    /// <summary>
    /// The maps and the list hold the same swarms. The getters throw for a swarm that is not
    /// registered.
    /// </summary>
    readonly Dictionary<BeeSwarm, BeeSwarmSpawner> beeSwarmSpawnerMap = [];
    readonly Dictionary<BeeSwarm, StageChoice> beeSwarmStageMap = [];

    /// <summary>The state in which each swarm was seen last.</summary>
    readonly Dictionary<BeeSwarm, BeeSwarm.State> beeSwarmStateMap = [];

    public BeeSwarmSpawner GetSpawner(BeeSwarm swarm) => beeSwarmSpawnerMap[swarm];
    public StageChoice GetSwarmStage(BeeSwarm swarm) => beeSwarmStageMap[swarm];
    public BeeSwarm.State GetSwarmStateCache(BeeSwarm swarm) => beeSwarmStateMap[swarm];

    public void OnEnterStage(StageChoice stage) => currentStage = stage;

    public void RegisterSwarm(BeeSwarm swarm, StageChoice home)
    {
        // A second registration changes nothing, so a running rest and the first home stay. A new
        // spawner is Ready, so the first flight waits for no rest.
        if (!beeSwarmSpawnerMap.TryAdd(swarm, new()))
            return;
        swarms.Add(swarm);
        (beeSwarmStageMap[swarm], beeSwarmStateMap[swarm]) = (home, swarm.GetState());
    }

    public void UnregisterSwarm(BeeSwarm swarm)
    {
        swarms.Remove(swarm);
        beeSwarmSpawnerMap.Remove(swarm);
        beeSwarmStageMap.Remove(swarm);
        beeSwarmStateMap.Remove(swarm);
    }

    public void LogicUpdate(TimeSpan elapsed)
    {
        if (!logicEnabled)
            return;
        // Adding or removing a swarm from inside this loop would break the enumeration.
        foreach (var swarm in swarms)
        {
            var spawner = GetSpawner(swarm);
            swarm.LogicUpdate(elapsed);
            spawner.LogicUpdate(elapsed);

            var isEmpty = swarm.GetState() == BeeSwarm.State.Empty;
            // Only the step into Empty starts a rest. Without the remembered state each update
            // would start it anew, and it would not end.
            if (isEmpty && GetSwarmStateCache(swarm) != BeeSwarm.State.Empty)
            {
                spawner.Reset();
                spawner.Play(Chance.Whole(minCoolDownDuration, maxCoolDownDuration));
            }
            beeSwarmStateMap[swarm] = swarm.GetState();
            // Rests also run on in stages out of sight, so a swarm can be ready when the child
            // comes back.
            if (isEmpty && spawner.Ready && GetSwarmStage(swarm) == currentStage)
                swarm.Fly(Chance.Whole(minFlyDuration, maxFlyDuration), Chance.Whole(minNbBees, maxNbBees), Chance.Whole(minEscapeDuration, maxEscapeDuration));
        }
    }
}
