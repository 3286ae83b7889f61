/*
 * Serves a short HLS stream that ffmpeg makes on first use in a temporary folder. A player starts
 * at Link, is redirected to the master playlist, and from there finds the video playlist and the
 * subtitles; playlists of words and the master are written here, the rest comes from the folder.
 * Dispose deletes the folder.
 */
using System.Diagnostics;

namespace Quillfen.Tallyvale.Tests.Service;

/// <summary>Streams a test card of three seconds, red above and blue below, with a tone and French subtitles.</summary>
public sealed class FilmRoutes : Routes, IDisposable
{
    public const string Link = "/film/link.m3u8", Master = "/film/stream/master.m3u8", Playlist = "/film/stream/video.m3u8", Subtitles = "/film/texttrack/fr.vtt";
    public const string FirstWords = "Dix pommes font un panier.", LastWords = "À toi de compter !";

    const string PlaylistType = "application/vnd.apple.mpegurl";

    /// <summary>
    /// Runs ffmpeg once, even if several requests come together; a failure is remembered and thrown
    /// again at each use.
    /// </summary>
    readonly Lazy<string> folder = new(MakeStream);

    public override IEnumerable<(string, string)> Addresses => [("film", Service.Address + Link)];

    /// <summary>A piece of the stream as a file on this computer.</summary>
    public string LocalPiece => Path.Combine(folder.Value, "video0.ts");

    public override void Map(WebApplication app)
    {
        app.MapGet(Link, () =>
        {
            _ = folder.Value; // before a player's patience begins to run
            return Results.Redirect(Service.Address + Master);
        });
        app.MapGet(Master, () => Results.Text($"""
            #EXTM3U
            #EXT-X-MEDIA:TYPE=SUBTITLES,GROUP-ID="words",NAME="French",LANGUAGE="fr",URI="{Service.Address}/film/words/fr.m3u8"
            #EXT-X-STREAM-INF:BANDWIDTH=200000,SUBTITLES="words"
            video.m3u8
            """, PlaylistType));
        // Relative to /film/words/, the entry leads to the Subtitles address.
        app.MapGet("/film/words/fr.m3u8", static () => Results.Text("#EXTM3U\n#EXT-X-TARGETDURATION:3\n#EXTINF:3,\n../texttrack/fr.vtt\n#EXT-X-ENDLIST\n", PlaylistType));
        app.MapGet(Subtitles, static () => Results.Text($"WEBVTT\n\n00:00.200 --> 00:01.500\n{FirstWords}\n\n00:01.800 --> 00:02.700\n{LastWords}\n", "text/vtt"));
        // The master's fixed route wins over this one. GetFileName drops any directories, so only
        // files directly in the folder are found.
        app.MapGet("/film/stream/{name}", (string name) =>
            Path.Combine(folder.Value, Path.GetFileName(name)) is var file && File.Exists(file) ? Results.File(file) : Results.NotFound());
    }

    public void Dispose()
    {
        // Asking for Value here would otherwise make the film just to delete it.
        if (folder.IsValueCreated)
            Directory.Delete(folder.Value, recursive: true);
    }

    static string MakeStream()
    {
        // A red 160x45 picture is padded to 160x90, which leaves the lower half blue. At 30 frames
        // a second, -g 30 puts a key frame at each second, where -hls_time 1 can cut: 90 frames
        // give three pieces, from video0.ts on.
        const string arguments = "-nostdin -v error -f lavfi -i color=red:160x45:30:3,pad=160:90:0:0:blue -f lavfi -i sine=440:d=3 "
            + "-c:v libx264 -g 30 -pix_fmt yuv420p -c:a aac -hls_time 1 -hls_playlist_type vod video.m3u8";
        var made = Directory.CreateTempSubdirectory("film-").FullName;
        // The output name is relative, so the working directory decides where playlist and pieces
        // land.
        using var ffmpeg = Process.Start(new ProcessStartInfo("ffmpeg", arguments) { WorkingDirectory = made })!;
        ffmpeg.WaitForExit();
        return ffmpeg.ExitCode == 0 ? made : throw new InvalidOperationException("ffmpeg could not make the test card.");
    }
}
