using System.Globalization;
using Vexo.Persistence;
using Zumlo.CloudStorage;
using Zumlo.CloudStorage.Utilities;
using Zumlo.Synchronization;

namespace Zumlo.Profiles.Synchronization.Metadata;

/// <summary>A record of a profile that is the same on all devices. Its class must stand in the <see cref="RecordRegister"/>.</summary>
public interface IProfileCloudMetadata : IProfileMetadata;

/// <summary>Keeps a profile's cloud records, such as its avatar, in step with their copy in the cloud. The later edit wins.</summary>
public class ProfileMetadataCloudSynchronizer : CloudStorageSynchronizer<IProfile>
{
    /// <summary>An edit is dated this far ahead, so that it wins although the cloud's clock differs a little.</summary>
    static readonly TimeSpan dateTimeEpsilon = TimeSpan.FromSeconds(60);

    Commit? commit;

    /// <summary>Of the version before the latest edit. Older than anything, once the cloud's has taken their place.</summary>
    DateTime dateBeforeEdit;

    public ProfileMetadataCloudSynchronizer(
        IProfile profile, ICloudStorageServiceWithRefreshableToken cloud, IEnumerable<ISynchronizationTrigger>? triggers, Settings? settings)
        : base(profile, cloud, triggers, settings)
    {
        profile.onInternalUpdate += OnUpdated;
        profile.onUpdateTakenBack += OnTakenBack;
        RemoteResourcePath = profile.GetCloudResourcePath("metadata");
    }

    public override string RemoteResourcePath { get; }

    protected override bool LocalExists => true;

    /// <summary>When the records were edited before this synchronizer was made, if the cloud has not got that yet.</summary>
    protected virtual DateTime? EarlierEdit => null;

    public override string ToString() => $"{GetType().Name}[{Entity.Id}]";

    public override void Dispose()
    {
        base.Dispose();
        Entity.onInternalUpdate -= OnUpdated;
        Entity.onUpdateTakenBack -= OnTakenBack;
    }

    /// <summary>Before the first edit it is older than anything in the cloud.</summary>
    protected override ICommit GetLocal() => commit ??= new(Entity, EarlierEdit + dateTimeEpsilon ?? DateTime.MinValue);

    /// <summary>Tells nobody: whoever shows or stores the profile must be told by the caller.</summary>
    protected override Task SetLocal(ICommit commit, CancellationToken cancellationToken)
    {
        ProfileCloudData.FromBytes(commit.Data ?? []).ApplyTo(Entity);
        (this.commit, dateBeforeEdit) = (new(commit), default);
        return Task.CompletedTask;
    }

    /// <summary>The cloud's records become the profile's, and <paramref name="restore"/> puts back what was chosen here.</summary>
    protected void Merge(ICommit remote, Action restore)
    {
        ProfileCloudData.FromBytes(remote.Data ?? []).ApplyTo(Entity);
        restore();
        commit = new(Entity, GetLocal().GetLastModifiedUtc());
    }

    protected override void OnOutdatedClientSynchronizationException() => throw new NotImplementedException("Dates alone never ask for a newer release.");

    void OnUpdated(IProfile profile)
    {
        var stamp = Clock.UtcNow + dateTimeEpsilon;
        dateBeforeEdit = GetLocal().GetLastModifiedUtc();
        commit = new(profile, stamp < dateBeforeEdit ? dateBeforeEdit + dateTimeEpsilon : stamp);
    }

    // Dated today, the old records would replace what was chosen elsewhere meanwhile.
    void OnTakenBack(IProfile profile) => commit = new(profile, dateBeforeEdit);

    /// <summary>The content of the file in the cloud.</summary>
    public sealed class ProfileCloudData
    {
        public List<IProfileCloudMetadata?>? data;

        public ProfileCloudData() { }

        public ProfileCloudData(IProfile profile) => data = [.. profile.Metadata.OfType<IProfileCloudMetadata>()];

        public static ProfileCloudData FromBytes(byte[] bytes) =>
            new EngineJsonSerializor().Deserialize<ProfileCloudData>(EncodingUtility.GetString(bytes)) is { data: not null } record
                ? record
                : throw new InvalidDataException("This version holds no list of records.");

        public byte[] ToBytes() => EncodingUtility.GetBytes(new EngineJsonSerializor().Serialize(this));

        /// <summary>Replaces the profile's cloud records; the others keep their places.</summary>
        public void ApplyTo(IProfile profile)
        {
            profile.Metadata.RemoveAll(static record => record is null or IProfileCloudMetadata);
            profile.Metadata.AddRange(data?.OfType<IProfileCloudMetadata>() ?? []);
        }
    }

    /// <summary>One version of the cloud records, ordered by its date.</summary>
    public sealed class Commit(ICommit commit) : ICommit
    {
        public Commit(IProfile profile, DateTime stamp) : this(new Zumlo.Synchronization.Commit(
            new ProfileCloudData(profile).ToBytes(),
            new Dictionary<string, string>
            {
                [Constants.MetadataField.LastModified] = stamp.ToString(CultureInfo.InvariantCulture),
                [Constants.MetadataField.DataFormatInt] = "1",
                [Constants.MetadataField.AppVersion] = World.Current.Application.Version,
            }))
        { }

        public byte[]? Data => commit.Data;
        public Dictionary<string, string> Metadata => commit.Metadata;

        public int CompareTo(ICommit? other) => commit.CompareTo(other);
        public bool Equals(ICommit? other) => commit.Equals(other);
        public override bool Equals(object? obj) => Equals(obj as ICommit);
        public override int GetHashCode() => commit.GetHashCode();
    }
}

public sealed class ProfileDataSynchronizerFactory(
    ICloudStorageServiceWithRefreshableToken cloud,
    IFactory<IEnumerable<ISynchronizationTrigger>> triggerFactory,
    IFactory<CloudStorageSynchronizer.Settings> settingsFactory) : IFactory<IProfile, ISynchronizer<IProfile>>
{
    public ISynchronizer<IProfile> Create(IProfile argument) =>
        new ProfileMetadataCloudSynchronizer(argument, cloud, triggerFactory.Create(), settingsFactory.Create());
}
