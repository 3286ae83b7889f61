namespace Quillfen.AccountServices;

/// <summary>Finds out whether the backend can be reached.</summary>
public interface IConnectionChecker
{
    string Endpoint { get; }
    Task<bool> Ping(CancellationToken cancellationToken);
}

/// <summary>Any answer will do, even a refusal: somebody is there.</summary>
public sealed class ConnectionChecker(ConnectionChecker.Settings settings) : IConnectionChecker
{
    public sealed class Settings
    {
        public string endpoint = "";
    }

    public string Endpoint => settings.endpoint;

    public async Task<bool> Ping(CancellationToken cancellationToken)
    {
        try
        {
            await new WebRequest("HEAD", Endpoint) { Timeout = 10 }.Send(cancellationToken);
            return true;
        }
        catch (WebRequestException e)
        {
            return e.Result != WebResult.ConnectionError;
        }
    }
}
