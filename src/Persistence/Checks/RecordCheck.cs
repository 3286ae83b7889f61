using System.Collections;
using System.Reflection;
using System.Runtime.CompilerServices;

namespace Vexo.Persistence;

/// <summary>A record that is checked when it is read, with all that lies below it.</summary>
public interface ICheckedRecord
{
    /// <summary>For rules between its members, each of which is sound by now: mend what is wrong, and tell the check.</summary>
    void Check(RecordCheck check) { }
}

/// <summary>
/// Goes through what was read and makes it fit to be played with. A part that is null without being declared so, and a value
/// outside its range (<see cref="WithinAttribute"/>), become what a new record has there.
/// </summary>
public sealed class RecordCheck
{
    static readonly ConditionalWeakTable<object, List<FieldInfo>> replaced = [];

    readonly List<string> findings = [];
    readonly List<object> path = [];

    RecordCheck() { }

    /// <summary>What was wrong and where. Never a value: a record can hold a sign-in.</summary>
    public IReadOnlyList<string> Findings => findings;

    /// <summary>A whole part was null: an earlier version of the file is worth more than what could be mended.</summary>
    public bool LacksParts { get; private set; }

    /// <summary>Mends a checked record, or all those in the content of a storage.</summary>
    /// <exception cref="InvalidDataException">A storage holds something else than what belongs under a key.</exception>
    public static RecordCheck Mend(object? read)
    {
        var check = new RecordCheck();
        if (read is DataPersistenceObjectModel storage)
            check.MendStorage(storage.GetData());
        else if (read is ICheckedRecord)
            check.MendRecord(read);
        return check;
    }

    /// <summary>Where the game knows better than a new record: each value that had to be replaced becomes that of the table's line.</summary>
    public static void FallBack<T>(T record, T line) where T : class
    {
        if (!replaced.TryGetValue(record, out var fields))
            return;
        foreach (var field in fields)
            if (field.DeclaringType!.IsInstanceOfType(line))
                field.SetValue(record, field.GetValue(line));
    }

    /// <summary>Something in the record at hand is wrong or unknown: its file will be kept as it is now.</summary>
    public void Doubt(string what) => findings.Add($"{string.Join('.', path)} {what}");

    public override string ToString() => string.Join("; ", findings);

    void MendStorage(Dictionary<string, object?> content)
    {
        foreach (var (key, value) in content)
        {
            if (!RecordRegister.Fits(key, value))
                throw new InvalidDataException($"What lies under \"{key}\" does not belong there.");
            path.Add(key);
            if (value is ICheckedRecord)
                MendRecord(value);
            path.Clear();
        }
    }

    void MendRecord(object record)
    {
        foreach (var field in StoredField.Of(record.GetType()))
        {
            if (IsSound(field.Info.Name, field.Info.GetValue(record), field.Range, field.Nullability))
                continue;
            field.Info.SetValue(record, field.Info.GetValue(New(record.GetType())));
            if (field.Info.FieldType.IsValueType)
                replaced.GetOrCreateValue(record).Add(field.Info);
        }
        (record as ICheckedRecord)?.Check(this);
    }

    /// <summary>Mends what lies below a value. False when the value itself must go.</summary>
    bool IsSound(object name, object? value, WithinAttribute? range, NullabilityInfo? declared)
    {
        path.Add(name);
        var isSound = value == null ? declared?.ReadState != NullabilityState.NotNull : WithinAttribute.Allows(range, value);
        if (!isSound)
        {
            LacksParts |= value == null;
            Doubt(value == null ? "is null" : "is out of range");
        }
        else if (value is IDictionary entries)
            MendEntries(entries, range, declared?.GenericTypeArguments.LastOrDefault());
        else if (value is IList items)
            MendItems(items, range, declared?.ElementType ?? declared?.GenericTypeArguments.LastOrDefault());
        else if (value != null && value.GetType().Assembly != typeof(object).Assembly && value is not (Enum or IEnumerable))
            MendRecord(value);
        path.RemoveAt(path.Count - 1);
        return isSound;
    }

    void MendEntries(IDictionary entries, WithinAttribute? range, NullabilityInfo? declared)
    {
        foreach (var key in entries.Keys.Cast<object>().ToList())
            if (!IsSound(key, entries[key], range, declared))
                entries.Remove(key);
    }

    // An item is known by its place, so the others keep theirs.
    void MendItems(IList items, WithinAttribute? range, NullabilityInfo? declared)
    {
        for (var i = 0; i < items.Count; i++)
            if (!IsSound(i, items[i], range, declared))
                items[i] = New(items[i]?.GetType() ?? declared!.Type);
    }

    static object New(Type type) => type == typeof(string) ? ""
        : type.GetConstructor(Type.EmptyTypes)?.Invoke(null) ?? RuntimeHelpers.GetUninitializedObject(type);
}
