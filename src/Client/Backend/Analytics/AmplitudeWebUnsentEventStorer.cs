/*
 * Holds the unsent analytics events in one State object, which is loaded from the data storage on
 * first use and written back under a single key. Save replaces the whole list rather than adding
 * to it, so callers must pass every event they want kept. GetUnsentEvents converts the stored
 * entries back one by one.
 */
using Vexo.Persistence;

namespace Quillfen.Tallyvale;

/// <summary>Keeps the events that the analytics service has not taken yet in the app's storage, for the next start.</summary>
public sealed class AmplitudeWebUnsentEventStorer(IFullDataStorage dataStorage) : IInitializable, IDisposable
{
    const string Key = "amplitudeQueue";

    State state => field ??= Load();

    public void Initialize() => Store();

    public void Save(IEnumerable<AmplitudeEvent> amplitudeEvents)
    {
        state.unsentEvents = [.. amplitudeEvents.Select(AmplitudeEventConversion.ToUnsentEvent)];
        Store();
    }

    /// <summary>In stored order, without those that are damaged.</summary>
    public List<AmplitudeEvent> GetUnsentEvents()
    {
        List<AmplitudeEvent> events = [];
        // OfType skips null entries, and the try stands inside the loop so that one damaged event
        // does not cost the others.
        foreach (var stored in state.unsentEvents.OfType<UnsentEvent>())
            try
            {
                events.Add(stored.ToAmplitudeEvent());
            }
            catch (Exception e) when (e is FormatException or OverflowException or ArgumentException)
            {
                Log.Warning($"A stored analytics event is damaged and was dropped: {e.GetType().Name}");
            }
        return events;
    }

    public void Dispose()
    {
        Store();
        Log.Info($"{nameof(AmplitudeWebUnsentEventStorer)} Storing event queue of {state.unsentEvents.Count}");
    }

    State Load()
    {
        // A missing key, a value of another type or a State without a list all give an empty
        // State, so unsentEvents is not null after loading.
        var loaded = dataStorage.HasKey(Key) && dataStorage.Get(Key) is State { unsentEvents: not null } stored ? stored : new();
        Log.Info($"{nameof(AmplitudeWebUnsentEventStorer)} Restored event queue of {loaded.unsentEvents.Count}");
        return loaded;
    }

    void Store() => dataStorage.Set(Key, state);

    public sealed record State
    {
        public List<UnsentEvent> unsentEvents = [];
    }
}
