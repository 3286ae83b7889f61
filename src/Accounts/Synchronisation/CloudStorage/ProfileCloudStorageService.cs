using Vexo.Backend.Authenticator;
using Zumlo.CloudStorage.Models;
using Zumlo.Synchronization;

namespace Quillfen.AccountServices.Profiles.Synchronization.CloudStorage;

/// <summary>One child's files in the cloud. It begins without a token: the cloud's first refusal has one fetched.</summary>
public sealed class ProfileCloudStorageService : ICloudStorageServiceWithRefreshableToken, IAuthenticator, IInitializable
{
    readonly IProfile profile;
    readonly IAuthenticableCloudStorageService service;
    readonly IExternalAuthorizationProviderService authProvider;
    readonly ILoginAccessController session;

    public ProfileCloudStorageService(IProfile profile, IAuthenticableCloudStorageService service, IAuthenticator login,
        IExternalAuthorizationProviderService authProvider, ILoginAccessController session)
    {
        (this.profile, this.service, this.authProvider, this.session) = (profile, service, authProvider, session);
        service.Authenticator = this;
        authProvider.Authenticator = login;
    }

    public string Token { get; private set; } = "";
    public bool CanAuthenticate => !string.IsNullOrEmpty(Token);

    public void Initialize() { }

    public void AuthenticateRequestHeaders(IDictionary<string, string> headers) => headers.Add("Authorization", $"Bearer {Token}");

    public async Task RefreshToken(CancellationToken cancellationToken)
    {
        if (session is { LoggedIn: true, SessionExpired: true }) // an hour of play is enough for that
        {
            using var patience = LoginAccessControllerExtensions.Patience(cancellationToken);
            await session.ResumeSession(patience);
        }
        Token = await authProvider.GetAuthorizationToken(profile.Id, cancellationToken);
    }

    public Task<UpdateResult> Create(CreateRequest create, string resourcePath, IProgress<float>? progress = null, CancellationToken token = default) =>
        service.Create(create, resourcePath, progress, token);

    public Task<ReadResult> Read(string resourcePath, IProgress<float>? progress = null, CancellationToken token = default) =>
        service.Read(resourcePath, progress, token);

    public Task<UpdateResult> Update(UpdateRequest update, string resourcePath, IProgress<float>? progress = null, CancellationToken token = default) =>
        service.Update(update, resourcePath, progress, token);

    public Task Delete(string resourcePath, string identifier, IProgress<float>? progress = null, CancellationToken token = default) =>
        service.Delete(resourcePath, identifier, progress, token);

    public Task<MetadataResult> GetMetadata(string resourcePath, IProgress<float>? progress = null, CancellationToken token = default) =>
        service.GetMetadata(resourcePath, progress, token);

    public Task<MetadataListResult> GetMetadataList(IProgress<float>? progress = null, CancellationToken token = default) =>
        service.GetMetadataList(progress, token);
}
