namespace Quillfen.Tallyvale.Tests.Service;

/// <summary>
/// The routes of one subject, and what they remember. The service finds every class of this kind by itself, and disposes of
/// those that want it. Requests come on several threads.
/// </summary>
public abstract class Routes
{
    public TestService Service { get; internal set; } = null!;

    /// <summary>What somebody who started the service by hand must know, by name.</summary>
    public virtual IEnumerable<(string Name, string Value)> Addresses => [];

    public virtual void AddServices(IServiceCollection services) { }

    public abstract void Map(WebApplication app);

    /// <summary>Runs once the service listens.</summary>
    public virtual Task Start() => Task.CompletedTask;

    /// <summary>Makes everything as it is at a start: called then, and before every test.</summary>
    public virtual void Reset() { }
}
