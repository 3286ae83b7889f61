using System.Collections.Concurrent;
using System.Globalization;

namespace Quillfen.Tallyvale.Tests.Service;

/// <summary>What happens to a request in place of its plain answer.</summary>
public sealed class Trouble(Func<HttpContext, RequestDelegate, Task> happen)
{
    static readonly ConcurrentDictionary<Task, int> waiting = new();
    static int held;

    /// <summary>How many requests wait for their test, and not for the service.</summary>
    public static int Held => Volatile.Read(ref held);

    /// <summary>No answer until the client gives up. In a test, <c>game.WallClock.RingTimers()</c> makes it do so.</summary>
    public static Trouble Silence { get; } = new(static (http, _) => Hold(Task.Delay(Timeout.Infinite, http.RequestAborted)));

    /// <summary>The request is not carried out, and the connection ends in the middle of an answer.</summary>
    public static Trouble Cut { get; } = new(static async (http, _) =>
    {
        http.Response.ContentLength = 1000;
        await http.Response.WriteAsync("{\"half\":");
        if (HttpMethods.IsHead(http.Request.Method))
            http.Abort();
    });

    /// <summary>The connection ends before a word is said, so even a HEAD fails for certain. A client may try again by itself: use it without a number of times.</summary>
    public static Trouble Dropped { get; } = new(static (http, _) =>
    {
        http.Abort();
        return Task.CompletedTask;
    });

    /// <summary>The request is carried out, but its answer never arrives.</summary>
    public static Trouble LostAnswer { get; } = new(static async (http, next) =>
    {
        var wire = http.Response.Body;
        http.Response.Body = Stream.Null;
        await next(http);
        http.Response.Body = wire;
        http.Response.Clear();
        await Cut.Happen(http, next);
    });

    /// <summary>Success, with a page such as a hotel's network shows.</summary>
    public static Trouble Garbage { get; } = Status(200, "<html>Welcome! \u00ff\u0000{{{</html>");

    /// <summary>A refusal that quotes the whole request, secrets and all, as a school's web filter may.</summary>
    public static Trouble Echo { get; } = new(static (http, _) =>
    {
        var request = http.Request;
        http.Response.StatusCode = 403;
        return http.Response.WriteAsync($"Blocked: {request.Path}{request.QueryString} {string.Join(' ', request.Query)} {request.Headers.Authorization}");
    });

    internal Func<HttpContext, RequestDelegate, Task> Happen => happen;

    public static Trouble Status(int status, string body = "") => new((http, _) =>
    {
        http.Response.StatusCode = status;
        return body.Length == 0 ? Task.CompletedTask : http.Response.WriteAsync(body);
    });

    public static Trouble Slow(TimeSpan delay) => new(async (http, next) =>
    {
        await Task.Delay(delay, http.RequestAborted);
        await next(http);
    });

    /// <summary>Slow for exactly as long as a test wants.</summary>
    public static Trouble HeldUntil(Task release) => HeldUntil(() => release);

    /// <summary>Each request asks for itself what it is to wait for.</summary>
    public static Trouble HeldUntil(Func<Task> release) => new(async (http, next) =>
    {
        var end = release();
        waiting.AddOrUpdate(end, 1, static (_, count) => count + 1);
        try
        {
            await Hold(end.WaitAsync(http.RequestAborted));
        }
        finally
        {
            waiting.AddOrUpdate(end, 0, static (_, count) => count - 1);
        }
        await next(http);
    });

    /// <summary>Lets go of what is held until then, and waits until the service has noticed: from then on the frames of a game stand still for it.</summary>
    public static void Release(TaskCompletionSource release)
    {
        release.SetResult();
        SpinWait.SpinUntil(() => waiting.GetValueOrDefault(release.Task) == 0); // others may be held by a test that is over
    }

    /// <summary>Does what breaks off a request that is held, if there is one, and waits until the service has noticed. Only then do the frames of a game stand still for the next one.</summary>
    public static void BreakOff(Action act)
    {
        var before = Held;
        act();
        SpinWait.SpinUntil(() => Held == 0 || Held < before, TimeSpan.FromSeconds(10));
    }

    /// <summary>"silence", "cut", "lost", "garbage", "echo", "slow", or a status.</summary>
    public static Trouble Named(string name) => name switch
    {
        "silence" => Silence,
        "cut" => Cut,
        "lost" => LostAnswer,
        "garbage" => Garbage,
        "echo" => Echo,
        "slow" => Slow(TimeSpan.FromSeconds(3)),
        _ => Status(int.Parse(name, CultureInfo.InvariantCulture)),
    };

    static async Task Hold(Task end)
    {
        Interlocked.Increment(ref held);
        try
        {
            await end;
        }
        finally
        {
            Interlocked.Decrement(ref held);
        }
    }
}

/// <summary>The switches that make any route misbehave.</summary>
public sealed class Troubles : Routes
{
    const string Path = "/trouble";

    readonly List<Switch> switches = [];

    public override IEnumerable<(string, string)> Addresses =>
        [("trouble (DELETE ends it)", $"POST {Service.Address}{Path}?path=/api&kind=silence|cut|lost|garbage|echo|slow|500")];

    /// <summary>Troubles the requests whose path begins so. Of several switches that fit, the oldest holds.</summary>
    /// <param name="pathStart">"/" is the whole network.</param>
    /// <param name="trouble">What happens to them.</param>
    /// <param name="method">Null: any.</param>
    /// <param name="times">How many requests it meets.</param>
    /// <param name="skip">How many pass before the first of them.</param>
    public Switch Add(string pathStart, Trouble trouble, string? method = null, int times = int.MaxValue, int skip = 0)
    {
        var added = new Switch(pathStart, trouble, method, times, skip);
        lock (switches)
            switches.Add(added);
        return added;
    }

    public override void Reset()
    {
        lock (switches)
            switches.Clear();
    }

    public override void Map(WebApplication app)
    {
        app.MapPost(Path, (string path, string kind, string? method, int? times) => { Add(path, Trouble.Named(kind), method, times ?? int.MaxValue); });
        app.MapDelete(Path, Reset);
    }

    internal Task Interfere(HttpContext http, RequestDelegate next)
    {
        Switch? met;
        lock (switches)
            met = http.Request.Path == Path ? null : switches.Find(one => one.Meets(http.Request));
        return met == null ? next(http) : met.Trouble.Happen(http, next);
    }

    public sealed class Switch(string pathStart, Trouble trouble, string? method, int times, int skip)
    {
        /// <summary>How many requests it has met so far.</summary>
        public int Hits { get; private set; }

        internal Trouble Trouble => trouble;

        internal bool Meets(HttpRequest request)
        {
            var fits = request.Path.Value!.StartsWith(pathStart, StringComparison.Ordinal) && (method == null || method == request.Method);
            if (!fits || Hits >= times || skip-- > 0)
                return false;
            Hits++;
            return true;
        }
    }
}
