using System.Globalization;
using System.Runtime.Serialization;
using Newtonsoft.Json;
using Vexo.Persistence;

namespace Vexo.Backend.UserBackend;

/// <summary>How a child did in one activity. Nothing in the game uses this file.</summary>
public record struct ActivityReport : IEngineJsonHooks
{
    public string? profileId, activity, activityConfigurationName, sessionName;
    public int year;
    public bool started;
    public int timeSpent, stars;
    public string? version;
    public int[]? errorsPerStep;

    [NonSerialized, JsonIgnore]
    public DateTime reportedAt;

    [NonSerialized, JsonIgnore]
    public Dictionary<string, bool>? achievements;

    // The two above in a form that both serializers can write.
    string? serializableReportedAt;
    List<AchievementCompletion>? serializableAchievements;

    readonly object PlainValues => (profileId, activity, activityConfigurationName, sessionName, year, started, timeSpent, reportedAt, stars, version);

    public void OnBeforeSerialize()
    {
        serializableReportedAt = reportedAt.ToString("o", CultureInfo.InvariantCulture);
        serializableAchievements = [.. (achievements ?? []).Select(static pair => new AchievementCompletion { achievementName = pair.Key, completed = pair.Value })];
    }

    public void OnAfterDeserialize()
    {
        try
        {
            reportedAt = DateTime.Parse(serializableReportedAt ?? "", CultureInfo.InvariantCulture, DateTimeStyles.RoundtripKind);
        }
        catch (FormatException e)
        {
            Log.Error($"Impossible to parse date, string: {serializableReportedAt}");
            Log.Error(e.Message);
            reportedAt = Clock.LocalNow;
        }
        achievements ??= [];
        foreach (var completion in serializableAchievements ?? [])
            achievements[completion.achievementName] = completion.completed;
    }

    public readonly bool Equals(ActivityReport other) =>
        PlainValues.Equals(other.PlainValues) && AreEqual(errorsPerStep, other.errorsPerStep) && AreEqual(achievements, other.achievements);

    public override readonly int GetHashCode() => HashCode.Combine(PlainValues, HashOf(errorsPerStep), HashOf(achievements));

    void IEngineJsonHooks.BeforeSerialize() => OnBeforeSerialize();
    void IEngineJsonHooks.AfterDeserialize() => OnAfterDeserialize();

    static bool AreEqual<T>(IEnumerable<T>? one, IEnumerable<T>? other) => one == null || other == null ? one == other : one.SequenceEqual(other);
    static int HashOf<T>(IEnumerable<T>? items) => items?.Aggregate(0, HashCode.Combine) ?? 0;

    [OnSerializing]
    void OnBeforeSerialize(StreamingContext context) => OnBeforeSerialize();

    [OnDeserialized]
    void OnAfterSerialize(StreamingContext context) => OnAfterDeserialize();

    public record struct AchievementCompletion
    {
        public string achievementName;
        public bool completed;
    }
}
