using Zumlo.CloudStorage;
using Zumlo.CloudStorage.Models;
using Zumlo.CloudStorage.Utilities;
using static Zumlo.CloudStorage.Utilities.Constants;

namespace Zumlo.Synchronization;

// Which of the two versions wins, and how it gets to the other side.
public abstract partial class CloudStorageSynchronizer
{
    protected const int RemoteIsAhead = 1;
    const int LocalIsAhead = -1, RemoteNeedsNewerClient = int.MaxValue;

    // A version that came from the cloud still carries what the storage said of it. A real store refuses these as a caller's keys.
    static readonly string[] storageKeys =
    [
        MetadataField.FileName, MetadataField.Identifier, MetadataField.ETag, MetadataField.ContentMD5, MetadataField.ContentLength,
        MetadataField.Md5Hash, MetadataField.ContentType,
    ];

    /// <summary>The remote version as last seen. A write names it, so that none is replaced that came meanwhile.</summary>
    string? cachedResourceIdentifier;

    public abstract string RemoteResourcePath { get; }

    protected abstract bool LocalExists { get; }

    protected abstract ICommit GetLocal();

    /// <summary>Takes a version from the cloud as the local one.</summary>
    protected abstract Task SetLocal(ICommit commit, CancellationToken cancellationToken);

    /// <summary>Whether the cloud's version is read before a later one replaces it.</summary>
    protected virtual bool Merges => false;

    /// <summary>Takes over what is newer in the cloud's version, though the local one is the later as a whole.</summary>
    protected virtual void Merge(ICommit remote) { }

    /// <summary>The cloud has exactly this version: it was sent or fetched, or is the same byte for byte.</summary>
    protected virtual void OnInCloud(ICommit version) { }

    protected async Task<SynchronizationState> ResolveState(SynchronizationState state, CancellationToken cancellationToken)
    {
        DebugMessage(nameof(ResolveState), "Comparing with remote...");
        if (await Peek(cancellationToken) is not { } remote)
        {
            if (LocalExists)
                await Create(cancellationToken);
            return SynchronizationState.Synchronized;
        }
        switch (LocalExists ? GetLocal().CompareTo(new Commit(remote.Metadata)) : RemoteIsAhead)
        {
            case RemoteIsAhead:
            case LocalIsAhead when Merges:
                await Pull(cancellationToken);
                break;
            case LocalIsAhead:
                await Push(cancellationToken);
                break;
            case 0:
                DebugMessage(nameof(ResolveState), "Already up to date.");
                if (GetLocal() is var local && IsCopyOf(remote, local))
                    OnInCloud(local);
                break;
            case RemoteNeedsNewerClient:
                DebugMessage(nameof(ResolveState), "Client is out of date with remote. App update required.");
                throw new OutdatedClientSynchronizationException(state);
            case var other:
                throw new ArgumentOutOfRangeException(nameof(state), other, "Two versions cannot compare like this.");
        }
        return SynchronizationState.Synchronized;
    }

    /// <summary>What the cloud says of its copy; nothing when it has none.</summary>
    async Task<MetadataResult?> Peek(CancellationToken token)
    {
        DebugMessage(nameof(Peek), "Peeking...");
        cachedResourceIdentifier = "";
        try
        {
            return Remember(await CloudStorageService.GetMetadata(RemoteResourcePath, null, token), token);
        }
        catch (CloudStorageBackendException e) when (e.StatusCode == 404 && !token.IsCancellationRequested)
        {
            return null;
        }
    }

    async Task Create(CancellationToken token)
    {
        DebugMessage(nameof(Create), "Creating...");
        var local = GetLocal();
        var request = new CreateRequest { File = local.Data ?? [], Metadata = OwnMetadata(local) };
        var result = Remember(await CloudStorageService.Create(request, RemoteResourcePath, null, token), token);
        OnInCloud(local);
        DebugMessage(nameof(Create), $"Created resource {result.PathToResource} last modified {result.GetLastModifiedDateTime()}");
    }

    async Task Pull(CancellationToken token)
    {
        DebugMessage(nameof(Pull), "Pulling...");
        var result = Remember(await CloudStorageService.Read(RemoteResourcePath, null, token), token);
        var pulled = new Commit(result.File, result.Metadata);
        // Either side may have changed while the file was on its way.
        if (LocalExists && GetLocal().CompareTo(pulled) == LocalIsAhead)
        {
            Merge(pulled);
            await Push(token);
        }
        else
        {
            await SetLocal(pulled, token);
            OnInCloud(pulled);
        }
    }

    async Task Push(CancellationToken token)
    {
        DebugMessage(nameof(Push), "Pushing...");
        if (string.IsNullOrWhiteSpace(cachedResourceIdentifier))
            throw new CloudStorageBackendException(412, "resource identifier can't be null or empty");
        var local = GetLocal();
        var request = new UpdateRequest { File = local.Data ?? [], Metadata = OwnMetadata(local), Identifier = cachedResourceIdentifier };
        Remember(await CloudStorageService.Update(request, RemoteResourcePath, null, token), token);
        OnInCloud(local);
    }

    // An answer can arrive just after its request was cancelled: it must touch nothing then.
    T Remember<T>(T result, CancellationToken token) where T : IMetadataHolder
    {
        token.ThrowIfCancellationRequested();
        cachedResourceIdentifier = result.GetIdentifier();
        return result;
    }

    // Level is not the same: much of a game can change without taking it further. The one route tells the sum here, the other there.
    static bool IsCopyOf(MetadataResult remote, ICommit local) =>
        MD5Utility.CalculateBase64EncodedMD5(local.Data ?? []) is var sum
        && (remote.Metadata.GetValueOrDefault(MetadataField.ContentMD5) == sum || remote.Metadata.GetValueOrDefault(MetadataField.Md5Hash) == sum);

    static Dictionary<string, string> OwnMetadata(ICommit commit) => new(commit.GetUnmanagedMetadata().Where(static entry => !storageKeys.Contains(entry.Key)));
}
