/*
 * Builds a computer for the synchronization tests from a headless game with its own data folder, a
 * stub for play sessions and the synchronizer under test. Save writes progress to the file,
 * Synchronize settles that file with the store through MiasCloud, and Diamonds reads back what the
 * file holds afterwards. StartPlaying and StopPlaying only open and close the session, and
 * PlayUntil puts a Save between them. The access token serves to fetch the files token, which
 * MiasCloud then uses on the chosen route.
 */
using Quillfen.Tallyvale.Tests.Service;
using Vexo.Backend.Authenticator;
using Vexo.Backend.UserBackend;
using Vexo.Persistence;
using Zumlo.CloudStorage;
using Zumlo.CloudStorage.FrontEndProxy;
using Zumlo.CloudStorage.Models;
using Zumlo.CloudStorage.SasProvider;
using Zumlo.Profiles;
using Zumlo.Profiles.Synchronization.State;
using Zumlo.Synchronization;

namespace Quillfen.Tallyvale.Tests;

/// <summary>
/// SignedAccess asks a provider for access and then goes to the blob store, so it takes more
/// requests than Proxy; tests that count requests depend on this.
/// </summary>
public enum CloudRoute { SignedAccess, Proxy }

/// <summary>One of Mia's computers while it is switched on: her saved game in a real file, kept in step over real HTTP.</summary>
sealed class Computer : IDisposable
{
    /// <summary>
    /// Tests read and write the store at this path themselves, so it must be the one that the
    /// synchronizer uses.
    /// </summary>
    public const string StatePath = $"{Profile.DefaultId}/com.quillfen.tallyvale/state";

    readonly TestService service;
    readonly Profile profile = new(Profile.DefaultId, "Mia");
    readonly ProfileSessionManagerStub sessions;
    readonly DataStorageManager storages;

    /// <summary>
    /// The game comes first because the storages need its world, and the synchronizer last because
    /// it joins the others.
    /// </summary>
    public Computer(TestService service, string folder, CloudRoute route, string accessToken)
    {
        this.service = service;
        Game = new(contentFolder: ContentFolder.Find(), dataFolder: Directory.CreateDirectory(folder).FullName);
        GameRecordNames.Enter();
        sessions = new(new ProfileManager([profile]));
        storages = new(new(), [], Game.World);
        Cloud = new MiasCloud(service, route, accessToken);
        Synchronizer = new(profile, new ProfileStateManager.Factory(sessions, storages, new JsonSerializor()).Create(profile), Cloud, null, new() { debug = true });
    }

    public HeadlessGame Game { get; }
    public ICloudStorageServiceWithRefreshableToken Cloud { get; }
    public ProfileStateCloudSynchronizer Synchronizer { get; }

    /// <summary>
    /// Read from the disk each time, so it shows what a synchronization has just written; it throws
    /// while there is no file.
    /// </summary>
    public string SavedText => File.ReadAllText(SaveFile);

    /// <summary>How far the game in the file has come.</summary>
    public int Diamonds => DiamondsIn(SavedText);

    string SaveFile => StorageUtility.GetProfileSavePath(profile.Id);

    public static int DiamondsIn(string savedText) =>
        new ProgressionCalculator().Compute(new JsonSerializor().Deserialize<DataPersistenceObjectModel>(savedText)!).diamondsCollected;

    /// <summary>
    /// Returns while the requests are still under way, so that a test can step in; Synchronize runs
    /// the game until they are done.
    /// </summary>
    public Task<SynchronizationState> StartSynchronizing() => Synchronizer.Synchronize(CancellationToken.None);
    public SynchronizationState Synchronize() => Game.Await(StartSynchronizing());

    public void StartPlaying() => Game.Await(sessions.Start(profile));
    public void StopPlaying() => Game.Await(sessions.Quit(profile));

    public void PlayUntil(int diamonds)
    {
        StartPlaying();
        Save(diamonds);
        StopPlaying();
    }

    /// <summary>
    /// The number is the total to reach, not an addition: Save(3) after Save(1) leaves 3. No
    /// session is needed.
    /// </summary>
    public void Save(int diamonds)
    {
        var storage = new FileBaseStorageWithId(new ObjectFileStorer(new JsonSerializor(), SaveFile), profile.Id);
        storages.InitializeAndAdd(storage, profile.Id);
        var status = new ProfileStatusManager(storage);
        status.Status.m_DataDiamondManager.achieved = diamonds;
        status.Save();
        // The next Save makes a new storage with the same id, so this one must not stay
        // registered.
        storages.Remove(storage);
    }

    /// <summary>Whatever has happened, the log knows no token and no signature.</summary>
    public void Dispose()
    {
        Synchronizer.Dispose();
        Game.Dispose();
        // Checked last, so that lines written while closing count too.
        Assert.Empty(service.SecretsIn(string.Join('\n', Game.Lines)));
    }

    /// <summary>Begins without a token, and gets one from the user backend whenever it is told to.</summary>
    sealed class MiasCloud(TestService service, CloudRoute route, string accessToken) : ICloudStorageServiceWithRefreshableToken, IAuthenticator
    {
        string filesToken = "";

        /// <summary>
        /// Built anew at each use, so that a call after RefreshToken carries the new token.
        /// </summary>
        ICloudStorageService Route => route == CloudRoute.Proxy
            ? new CloudStorageFrontEndProxyWithAuthTokenService(filesToken, service.Address)
            : new CloudStorageSasService(new SasProviderWithAuthTokenService(filesToken, service.Address, 20), new BlobStorageService(20));

        public bool CanAuthenticate => true;

        /// <summary>
        /// RefreshToken passes this object as the authenticator, which brings the access token in
        /// here; the file routes carry filesToken instead.
        /// </summary>
        public void AuthenticateRequestHeaders(IDictionary<string, string> headers) => headers["Authorization"] = $"Bearer {accessToken}";

        /// <summary>
        /// If the request fails, the former token stays.
        /// </summary>
        public async Task RefreshToken(CancellationToken cancellationToken) =>
            filesToken = await new ExternalAuthorizationProviderService(service.Address, new JsonSerializor()) { Authenticator = this }
                .GetAuthorizationToken("mia", cancellationToken);

        public Task<UpdateResult> Create(CreateRequest create, string resourcePath, IProgress<float>? progress, CancellationToken token) => Route.Create(create, resourcePath, progress, token);
        public Task<ReadResult> Read(string resourcePath, IProgress<float>? progress, CancellationToken token) => Route.Read(resourcePath, progress, token);
        public Task<UpdateResult> Update(UpdateRequest update, string resourcePath, IProgress<float>? progress, CancellationToken token) => Route.Update(update, resourcePath, progress, token);
        public Task Delete(string resourcePath, string identifier, IProgress<float>? progress, CancellationToken token) => Route.Delete(resourcePath, identifier, progress, token);
        public Task<MetadataResult> GetMetadata(string resourcePath, IProgress<float>? progress, CancellationToken token) => Route.GetMetadata(resourcePath, progress, token);
        public Task<MetadataListResult> GetMetadataList(IProgress<float>? progress, CancellationToken token) => Route.GetMetadataList(progress, token);
    }
}
