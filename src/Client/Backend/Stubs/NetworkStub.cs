namespace Vexo.Backend.UserBackend.Stubs;

/// <summary>The network of the doubles: it delays every answer, and can be switched to fail.</summary>
public interface INetworkStub
{
    /// <summary>Seconds of game time.</summary>
    float Delay { get; }

    bool InternalError { get; }
    bool NetworkError { get; }
}

public sealed class NetworkStub : INetworkStub
{
    public float delay = 0.5f;
    public bool internalError, networkError;

    public float Delay => delay;
    public bool InternalError => internalError;
    public bool NetworkError { get => networkError; set => networkError = value; }
}

/// <summary>A double that is handed its network.</summary>
public interface INetworkServiceStub
{
    INetworkStub? Network { set; }
}
