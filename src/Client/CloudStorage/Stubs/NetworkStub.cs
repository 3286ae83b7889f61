namespace Zumlo.CloudStorage;

/// <summary>The switches of the way to a cloud that exists only in memory.</summary>
public interface INetworkStub
{
    /// <summary>Seconds of game time before every answer.</summary>
    float Delay { get; set; }

    bool NetworkError { get; set; }
    int HttpStatusCode { get; set; }

    /// <summary>A failure happens once and switches itself off.</summary>
    bool SingleError { get; set; }
}

public sealed class NetworkStub(float delay = 0.05f) : INetworkStub
{
    public float Delay { get; set; } = delay;
    public bool NetworkError { get; set; }
    public int HttpStatusCode { get; set; } = 200;
    public bool SingleError { get; set; }
}
