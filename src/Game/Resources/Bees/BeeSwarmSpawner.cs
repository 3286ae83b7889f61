/*
 * Counts logic time while Playing and turns Ready when coolDownDuration is full. BeeSwarmManager
 * calls Reset and then Play with a new length, because Play alone keeps the time already counted.
 */
namespace Quillfen.Tallyvale;

/// <summary>Times the rest of one swarm between two flights.</summary>
public sealed class BeeSwarmSpawner
{
    public enum State { Playing, Paused, Ready }

    /// <summary>In seconds.</summary>
    public float coolDownDuration = 20;

    public TimeSpan coolDownElapsed;
    public float progress;
    public State state = State.Ready;

    public bool Playing => state == State.Playing;
    public bool Paused => state == State.Paused;
    public bool Ready => state == State.Ready;

    public void Play() => state = State.Playing;
    public void Play(float seconds) => (coolDownDuration, state) = (seconds, State.Playing);
    public void Pause() => state = State.Paused;
    public void Reset() => (coolDownElapsed, state) = (TimeSpan.Zero, State.Paused);

    public void LogicUpdate(TimeSpan elapsed)
    {
        if (!Playing)
            return;
        // The test comes before the addition, so Ready follows one update after the time is full:
        // with 20 seconds in steps of 1, update 20 brings progress to 1 and update 21 ends the
        // rest.
        if (coolDownElapsed.TotalSeconds < coolDownDuration)
        {
            coolDownElapsed += elapsed;
            progress = (float)coolDownElapsed.TotalSeconds / coolDownDuration;
        }
        else
            (coolDownElapsed, state) = (TimeSpan.Zero, State.Ready);
    }
}
