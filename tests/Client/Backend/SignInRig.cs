using Quillfen.Tallyvale.Tests.Service;
using Vexo.Backend.OAuth;
using Vexo.Persistence;

namespace Quillfen.Tallyvale.Tests;

/// <summary>A game with an OAuth manager that points at the test service. Every test on it ends with a search of the log for secrets.</summary>
public abstract class SignInRig : IDisposable
{
    protected readonly TestService service = TestService.Fresh();
    protected readonly HeadlessGame game = new(contentFolder: ContentFolder.Find());
    protected readonly OAuthManager manager;

    protected SignInRig()
    {
        BackendRecordNames.Enter();
        manager = game.Add(OAuthManager.Build()).Get<OAuthManager>()!;
        manager.OverrideSettings(new()
        {
            authorizationEndpoint = service.OAuth.AuthorizationEndpoint,
            tokenEndpoint = service.OAuth.TokenEndpoint,
            revokeTokenEndpoint = service.OAuth.RevokeEndpoint,
            sessionDestructionEndpoint = service.OAuth.LogoutEndpoint,
            clientId = OAuthServer.ClientId,
            redirectUri = OAuthServer.OwnRedirectUri(),
        });
    }

    protected static CancellationToken Never => CancellationToken.None;

    public void Dispose()
    {
        game.Dispose();
        GC.SuppressFinalize(this);
        Assert.Empty(service.SecretsIn(string.Join('\n', game.Lines)));
    }

    protected static FileBaseDataStorage AppFile() => new(new ObjectFileStorer(new EngineJsonSerializor(), StorageUtility.GetAppSavePath()));

    /// <summary>Picks a person in the browser that a flow has opened, and waits for the flow.</summary>
    protected T As<T>(string person, Task<T> flow)
    {
        game.Await(OAuthServer.Pick(game.OpenedPages[^1], person));
        return game.Await(flow);
    }

    protected AuthorizationToken SignIn(string person) => As(person, manager.AuthenticateAsync(Never));

    /// <summary>Waits for a flow to fail, and gives up on a silent server at once. What a caller would log of the failure is logged.</summary>
    protected T Fails<T>(Task flow, Troubles.Switch? silence = null) where T : Exception
    {
        if (silence != null)
        {
            game.WaitFor(() => silence.Hits > 0);
            game.WallClock.RingTimers();
        }
        var failure = Assert.ThrowsAny<T>(() => game.Await(flow));
        Log.Info(failure.ToString());
        return failure;
    }

    /// <summary>Troubles one request; answers with the switch if the client will have to give up by itself.</summary>
    protected Troubles.Switch? TroubleOnce(string path, string trouble)
    {
        var added = service.Troubles.Add(path, Trouble.Named(trouble), times: 1);
        return trouble == "silence" ? added : null;
    }

    /// <summary>The status of a GET; 0 where nobody listens.</summary>
    protected int StatusOf(string address, string? bearer = null)
    {
        var request = new WebRequest("GET", address) { Headers = { ["Authorization"] = $"Bearer {bearer}" } };
        Record.Exception(() => game.Await(request.Send(Never)));
        return request.ResponseCode;
    }
}
