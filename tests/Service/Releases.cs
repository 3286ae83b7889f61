/*
 * Answers questions about releases from one array of version strings, which a test sets directly
 * or extends through the publish route. Versions are never compared: their order in the array
 * alone decides which is latest.
 */
namespace Quillfen.Tallyvale.Tests.Service;

/// <summary>The files that say which releases there are. Every app has the same ones, on every system.</summary>
public sealed class Releases : Routes
{
    /// <summary>The last is the latest.</summary>
    public string[] Versions { get; set; } = [];

    public override void Reset() => Versions = [];

    public override void Map(WebApplication app)
    {
        app.MapGet("/releases/{bundle}.json", (string bundle) => All(bundle, "linux"));
        app.MapGet("/releases/{bundle}/{platform}.json", All);
        // With 1.0.0 and 1.1.0 stored, "latest" matches both and the last match, 1.1.0, wins. An
        // unknown version or an empty array gives 404.
        app.MapGet("/releases/{bundle}/{platform}/{version}.json", (string bundle, string platform, string version) =>
            Versions.LastOrDefault(known => version == "latest" || version == known) is { } found ? Results.Json(Release(bundle, platform, found)) : Results.NotFound());
        // The assignment is also the lambda's value, so the answer lists the versions including
        // the new one.
        app.MapGet("/publish/{version}", (string version) => Versions = [.. Versions, version]);
    }

    public override IEnumerable<(string, string)> Addresses => [("to announce a release", $"{Service.Address}/publish/1.1.0")];

    static object Release(string bundle, string platform, string version) =>
        new { bundle_id = bundle, version, released_at = "2026-05-04T09:00:00.0000000Z", operating_system = platform, notes = "More apples." };

    IResult All(string bundle, string platform) => Results.Json(Versions.Select(version => Release(bundle, platform, version)));
}
