/*
 * Wraps a synchronisation commit so that two versions of a saved game can be ranked. A version
 * built from a state carries its progress in the metadata beside the serialized data, and a commit
 * from elsewhere is wrapped and read the same way. The data generation decides first, the progress
 * when generations are equal.
 */
using System.Globalization;
using System.Text;
using Vexo.Persistence;
using Zumlo.CloudStorage.Utilities;
using Zumlo.Synchronization;

namespace Quillfen.Tallyvale;

public sealed partial class ProfileStateManager
{
    /// <summary>One version of a saved game. The version that has come further is the newer one, whenever it was played.</summary>
    public sealed class Commit : ICommit
    {
        const string progressionKey = "progression";

        static readonly EngineJsonSerializor progressions = new();

        readonly ICommit commit;

        public Commit(ICommit commit) => this.commit = commit;

        /// <summary>
        /// Progress is computed here and stored as text, so that a comparison needs the metadata
        /// alone and need not parse the data.
        /// </summary>
        public Commit(DataPersistenceObjectModel state) => commit = new Zumlo.Synchronization.Commit(
            Encoding.UTF8.GetBytes(new JsonSerializor().Serialize(state)),
            new Dictionary<string, string>
            {
                [Constants.MetadataField.AppVersion] = World.Current.Application.Version,
                [Constants.MetadataField.DataGeneration] = "0",
                [Constants.MetadataField.DataFormatInt] = "1",
                [progressionKey] = progressions.Serialize(new ProgressionCalculator().Compute(state)),
            });

        public byte[]? Data => commit.Data;
        public Dictionary<string, string> Metadata => commit.Metadata;

        internal bool ClaimsProgress => Progression.CompareTo(new()) > 0;

        int Version => Metadata.TryGetValue(Constants.MetadataField.DataGeneration, out var text) ? int.Parse(text, CultureInfo.InvariantCulture) : -1;

        /// <summary>
        /// A missing entry, or text that does not start as a JSON object, counts as a fresh
        /// Progression.
        /// </summary>
        Progression Progression =>
            Metadata.TryGetValue(progressionKey, out var text) && text.StartsWith('{') && progressions.Deserialize<Progression>(text) is { } known ? known : new();

        /// <returns>-1 when this version is ahead, 1 when the other is, 0 when they are level.</returns>
        public int CompareTo(ICommit? other)
        {
            ArgumentNullException.ThrowIfNull(other);
            var theirs = new Commit(other);
            // Asked from the other's side: generation 2 here against 1 there gives 1.CompareTo(2),
            // so -1, this version ahead.
            return theirs.Version != Version ? theirs.Version.CompareTo(Version) : theirs.Progression.CompareTo(Progression);
        }

        public bool Equals(ICommit? other) => commit.Equals(other);
        public override bool Equals(object? obj) => Equals(obj as ICommit);
        public override int GetHashCode() => commit.GetHashCode();
    }
}
