/*
 * Receives a form with a zip archive, unpacks it in memory and queues the fields and texts as one
 * report for the tests to read. The sender comes from the access token, if the request has one.
 */
using System.Collections.Concurrent;
using System.IO.Compression;

namespace Quillfen.Tallyvale.Tests.Service;

/// <summary>A report as it arrived, its archive unpacked. Who is not signed in may report too, and has no sender.</summary>
public sealed record DiagnosticsReport(string? Sender, Dictionary<string, string> Fields, string ArchiveName, Dictionary<string, string> Files);

/// <summary>Takes reports of trouble.</summary>
public sealed class DiagnosticsRoutes : Routes
{
    public const string Path = "/diagnostics";

    public string Endpoint => Service.Address + Path;
    public ConcurrentQueue<DiagnosticsReport> Reports { get; } = new();

    public override IEnumerable<(string, string)> Addresses => [("diagnostics", Endpoint)];

    public override void Reset() => Reports.Clear();

    public override void Map(WebApplication app) => app.MapPost(Path, async (HttpRequest request) =>
    {
        var sender = await OAuthServer.UserOf(request.HttpContext);
        // A token that names no user is refused, but a request with no Authorization header goes
        // on with a null sender.
        if (sender == null && request.Headers.Authorization.Count > 0)
            return Results.Unauthorized();
        var form = await request.ReadFormAsync();
        if (form.Files["File"] is not { } file)
            return Results.BadRequest();

        // Must stay open until ToDictionary below has read each entry. Two entries of the same
        // name would make that throw.
        using var archive = new ZipArchive(file.OpenReadStream());
        // Holds the text fields only, not the file; several values under one name are joined by
        // commas.
        var fields = form.ToDictionary(static pair => pair.Key, static pair => pair.Value.ToString());
        Reports.Enqueue(new(sender, fields, file.FileName, archive.Entries.ToDictionary(static entry => entry.FullName, Read)));
        return Results.Ok();
    });

    static string Read(ZipArchiveEntry entry)
    {
        using var text = new StreamReader(entry.Open());
        return text.ReadToEnd();
    }
}
