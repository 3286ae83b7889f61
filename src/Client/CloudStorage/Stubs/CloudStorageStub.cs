using System.Collections;
using System.Diagnostics.CodeAnalysis;
using Zumlo.CloudStorage.Utilities;

namespace Zumlo.CloudStorage;

/// <summary>The files of all users of a cloud that exists only in memory.</summary>
public interface ICloudStorageStub
{
    void Add(CloudStorageStub.Resource resource);
    void Remove(CloudStorageStub.Resource resource);
    bool Contains(string path, string authToken);
    IEnumerable<CloudStorageStub.Resource> GetResources(string authToken);

    /// <summary>The first file of this path, whoever owns it.</summary>
    CloudStorageStub.Resource? Get(string path);

    CloudStorageStub.Resource? Get(string path, string authToken);
}

public sealed class CloudStorageStub : ICloudStorageStub, IEnumerable<CloudStorageStub.Resource>
{
    /// <summary>One file. It is kept as text, so only text comes back byte for byte.</summary>
    public sealed class Resource
    {
        public string authToken = "", path = "", data = "";
        public List<KeyValuePair<string, string>>? metadata;
        public string identifier = "";

        public byte[] Data { get => EncodingUtility.GetBytes(data); set => data = EncodingUtility.GetString(value); }

        /// <summary>A copy. Setting nothing keeps what there is.</summary>
        [AllowNull]
        public Dictionary<string, string> Metadata { get => new(metadata ?? []); set => metadata = value?.ToList() ?? metadata; }
    }

    public List<Resource> resources = [];

    public void Add(Resource resource) => resources.Add(resource);
    public void Remove(Resource resource) => resources.Remove(resource);
    public bool Contains(string path, string authToken) => Get(path, authToken) != null;
    public IEnumerable<Resource> GetResources(string authToken) => resources.FindAll(resource => resource.authToken == authToken);
    public Resource? Get(string path) => resources.Find(resource => resource.path == path);
    public Resource? Get(string path, string authToken) => resources.Find(resource => resource.path == path && resource.authToken == authToken);
    public IEnumerator<Resource> GetEnumerator() => resources.GetEnumerator();
    IEnumerator IEnumerable.GetEnumerator() => GetEnumerator();
}

/// <summary>A prepared set of files as a settings record of its own. Nothing in the game uses this class.</summary>
public sealed class CloudStorageScriptableStub : ICloudStorageStub, IEnumerable<CloudStorageStub.Resource>
{
    public CloudStorageStub stub = new();

    public void Add(CloudStorageStub.Resource resource) => stub.Add(resource);
    public void Remove(CloudStorageStub.Resource resource) => stub.Remove(resource);
    public bool Contains(string path, string authToken) => stub.Contains(path, authToken);
    public IEnumerable<CloudStorageStub.Resource> GetResources(string authToken) => stub.GetResources(authToken);
    public CloudStorageStub.Resource? Get(string path) => stub.Get(path);
    public CloudStorageStub.Resource? Get(string path, string authToken) => stub.Get(path, authToken);
    public IEnumerator<CloudStorageStub.Resource> GetEnumerator() => stub.GetEnumerator();
    IEnumerator IEnumerable.GetEnumerator() => GetEnumerator();
}
