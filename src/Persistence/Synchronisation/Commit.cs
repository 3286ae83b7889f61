using Zumlo.CloudStorage;
using Zumlo.CloudStorage.Models;

namespace Zumlo.Synchronization;

/// <summary>One version of something that is kept in step with a copy elsewhere. A later version compares as smaller.</summary>
public interface ICommit : IMetadataHolder, IEquatable<ICommit>, IComparable<ICommit>
{
    byte[]? Data { get; }
}

/// <summary>A version ordered by the time of its last change.</summary>
public class Commit : ICommit
{
    /// <summary>A version known by its metadata only, for comparing.</summary>
    public Commit(IReadOnlyDictionary<string, string> metadata) => Metadata = new(metadata);

    public Commit(IEnumerable<byte> data, IReadOnlyDictionary<string, string> metadata) : this(metadata) => Data = [.. data];

    public byte[]? Data { get; }
    public Dictionary<string, string> Metadata { get; }

    /// <returns>-1 when this version is the newer one, 1 when the other is, 0 when they are level.</returns>
    public int CompareTo(ICommit? other)
    {
        ArgumentNullException.ThrowIfNull(other);
        var local = this.GetLastModifiedUtc();
        var remote = other.GetLastModifiedUtc();
        Log.Info($"Comparing remote {remote} and local {local}");
        return remote.CompareTo(local);
    }

    public bool Equals(ICommit? other) =>
        ReferenceEquals(this, other)
        || other != null
        && (Data ?? []).SequenceEqual(other.Data ?? [])
        && Metadata.SequenceEqual(other.Metadata);

    public override bool Equals(object? obj) => obj?.GetType() == GetType() && Equals(obj as ICommit);
    public override int GetHashCode() => HashCode.Combine(Data?.Length, Metadata.Count);
}
