/*
 * Plays the analytics server: a posted batch is queued if it carries the right key and an array of
 * events, and is otherwise refused. Tests then read the queue, whole or as event names, until
 * Reset empties it.
 */
using System.Collections.Concurrent;
using System.Text.Json.Nodes;

namespace Quillfen.Tallyvale.Tests.Service;

/// <summary>Takes batches of events. They carry no bearer token: the key in their body stands for it.</summary>
public sealed class AnalyticsRoutes : Routes
{
    public const string Path = "/2/httpapi", ApiKey = "the-test-services-analytics-key";

    public string Endpoint => Service.Address + Path;

    /// <summary>The batches that were accepted.</summary>
    public ConcurrentQueue<JsonArray> Batches { get; } = new();

    /// <summary>
    /// Names in order of arrival, batch after batch; an event without a type gives null.
    /// </summary>
    public string[] EventNames => [.. Batches.SelectMany(static batch => batch).Select(static happened => (string)happened!["event_type"]!)];

    public override IEnumerable<(string, string)> Addresses => [("analytics", Endpoint), ("analytics key", ApiKey)];

    public override void Reset() => Batches.Clear();

    public override void Map(WebApplication app) => app.MapPost(Path, (JsonObject body) =>
    {
        // Missing events get the same answer as a wrong key, while an empty array is accepted and
        // counted as 0.
        if ((string?)body["api_key"] != ApiKey || body["events"] is not JsonArray events)
            return Results.BadRequest(new { code = 400, error = "Invalid API key" });
        Batches.Enqueue(events);
        return Results.Json(new { code = 200, events_ingested = events.Count });
    });
}
