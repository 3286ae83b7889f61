using System.Collections.Concurrent;
using System.Net;
using System.Text;
using Microsoft.AspNetCore.Hosting;
using Microsoft.Extensions.Hosting;
using Microsoft.Extensions.Logging;

namespace Quillfen.Tallyvale.Tests.Service;

/// <summary>A request as it reached the service.</summary>
public sealed record SeenRequest(string Method, string Path, string Query, IReadOnlyDictionary<string, string> Headers, byte[] Body)
{
    public string Text => Encoding.UTF8.GetString(Body);
}

/// <summary>Every server that the game talks to, on one port of this machine.</summary>
public sealed class TestService : IDisposable
{
    static readonly Lazy<TestService> shared = new(static () =>
    {
        // On another thread: a game's main loop would hold back what the start awaits.
        var service = Task.Run(static () => Start()).GetAwaiter().GetResult();
        AppDomain.CurrentDomain.ProcessExit += (_, _) => service.Dispose();
        return service;
    });

    readonly Routes[] routes =
    [
        .. typeof(Routes).Assembly.GetTypes()
            .Where(static type => type.IsSubclassOf(typeof(Routes)) && !type.IsAbstract)
            .Select(static type => (Routes)Activator.CreateInstance(type)!),
    ];

    TestService(int port, bool byHand)
    {
        var builder = WebApplication.CreateEmptyBuilder(new());
        builder.WebHost.UseKestrelCore().ConfigureKestrel(server =>
        {
            server.Listen(IPAddress.Loopback, port);
            server.Limits.MaxRequestBodySize = null;
        });
        builder.Services.AddRouting();
        if (byHand)
            builder.Logging.AddSimpleConsole().SetMinimumLevel(LogLevel.Error);
        else
            builder.Services.AddSingleton<IHostLifetime, NoSignals>();
        foreach (var subject in routes)
        {
            subject.Service = this;
            subject.AddServices(builder.Services);
        }

        App = builder.Build();
        App.Use(Remember);
        App.Use(Troubles.Interfere);
        App.UseAuthentication();
        foreach (var subject in routes)
            subject.Map(App);
    }

    public WebApplication App { get; }

    /// <summary>Such as "http://127.0.0.1:40123", without a slash at its end.</summary>
    public string Address => App.Urls.Single();

    public IEnumerable<(string Name, string Value)> Addresses => routes.SelectMany(static subject => subject.Addresses);

    /// <summary>All requests since the last reset, also those that met with trouble.</summary>
    public ConcurrentQueue<SeenRequest> Requests { get; } = new();

    /// <summary>Every token, code and signature that was handed out since the last reset: no log may hold one.</summary>
    public ConcurrentBag<string> Secrets { get; } = [];

    public Troubles Troubles => Get<Troubles>();
    public OAuthServer OAuth => Get<OAuthServer>();
    public School School => Get<School>();

    /// <summary>The one service of this test program, started if need be, with everything as it is at a start.</summary>
    public static TestService Fresh()
    {
        shared.Value.Reset();
        return shared.Value;
    }

    internal static async Task<TestService> Start(int? portByHand = null)
    {
        var service = new TestService(portByHand ?? 0, byHand: portByHand != null);
        await service.App.StartAsync();
        await Task.WhenAll(service.routes.Select(static subject => subject.Start()));
        service.Reset();
        return service;
    }

    public T Get<T>() where T : Routes => routes.OfType<T>().Single();

    public SeenRequest[] RequestsTo(string pathStart) => [.. Requests.Where(request => request.Path.StartsWith(pathStart, StringComparison.Ordinal))];

    /// <summary>Whose bearer token a request carries: a signed-in user's, or the one made for a child's files. Null: nobody's.</summary>
    public async Task<string?> CallerOf(HttpContext http) => School.OwnerOfProfileToken(http) ?? await OAuthServer.UserOf(http);

    /// <summary>The secrets that stand in a text, such as a log or a file.</summary>
    public string[] SecretsIn(string text) => [.. Secrets.Where(text.Contains)];

    public void Dispose()
    {
        foreach (var subject in routes.OfType<IDisposable>())
            subject.Dispose();
        ((IDisposable)App).Dispose();
    }

    void Reset()
    {
        foreach (var subject in routes)
            subject.Reset();
        Requests.Clear();
        Secrets.Clear();
    }

    async Task Remember(HttpContext http, RequestDelegate next)
    {
        var request = http.Request;
        using var body = new MemoryStream();
        await request.Body.CopyToAsync(body, http.RequestAborted);
        body.Position = 0;
        request.Body = body;
        var headers = request.Headers.ToDictionary(static header => header.Key, static header => header.Value.ToString(), StringComparer.OrdinalIgnoreCase);
        Requests.Enqueue(new(request.Method, request.Path, request.QueryString.ToString(), headers, body.ToArray()));
        await next(http);
    }

    /// <summary>Leaves Ctrl-C to the test program.</summary>
    sealed class NoSignals : IHostLifetime
    {
        public Task WaitForStartAsync(CancellationToken cancellationToken) => Task.CompletedTask;
        public Task StopAsync(CancellationToken cancellationToken) => Task.CompletedTask;
    }
}
