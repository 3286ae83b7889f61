/*
 * Builds two scenes that send one picture through the signed-access route and the proxy route of
 * the cloud storage. CloudStorageScenes hands address, token and picture to a demo component and
 * puts it on a dialog. CloudStorageSasServiceDemo plays its whole sequence by itself at the start,
 * carrying the file's tag from step to step in ETagCache. CloudStorageFrontEndProxyServiceDemo
 * waits for its buttons, each of which runs one operation. Both take the picture, the logging and
 * the handling of failed steps from CloudStorageDemo.
 */
using System.Globalization;
using Newtonsoft.Json;
using Zumlo.CloudStorage;
using Zumlo.CloudStorage.Config;
using Zumlo.CloudStorage.FrontEndProxy;
using Zumlo.CloudStorage.Models;
using Zumlo.CloudStorage.SasProvider;
using Zumlo.CloudStorage.Utilities;
using static Quillfen.Engine.Layouts;
using static Quillfen.Tallyvale.Widgets;

namespace Quillfen.Tallyvale;

/// <summary>
/// Tries the two routes of the cloud storage with a picture, and tells all in the log.
/// The server's address and a token for it come from TALLYVALE_CLOUD and TALLYVALE_CLOUD_TOKEN.
/// </summary>
static class CloudStorageScenes
{
    const string Picture = "forest/forest-1-sky";

    public static SceneDefinition SignedAccess { get; } = new("CloudSignedAccess", static _ =>
        Page("Signed access", new CloudStorageSasServiceDemo { token = Token, cloudStorageUri = Address, imageToUpload = Picture }));

    public static SceneDefinition Proxy { get; } = new("CloudProxy", static _ =>
    {
        // The nested initialiser writes localUri into the config objects that the demo already
        // holds; it does not replace them.
        var demo = new CloudStorageFrontEndProxyServiceDemo { token = Token, scriptableConfig = { config = { localUri = Address } }, imageToUpload = Picture };
        return Page("Proxy", demo,
            Row(Offer("Upload", demo.Upload), Offer("Download", demo.Download), Offer("Delete", demo.Delete), Offer("Peek", demo.Peek), Offer("List", demo.List)));
    });

    /// <summary>
    /// Looked up anew at each use. Without the variable, a server on this machine is assumed.
    /// </summary>
    static string Address => Environment.GetEnvironmentVariable("TALLYVALE_CLOUD") ?? "http://127.0.0.1:5080";
    static string Token => Environment.GetEnvironmentVariable("TALLYVALE_CLOUD_TOKEN") ?? "";

    static SceneObject Offer(string name, Func<Task> operation) => Button(name, () => operation().Forget(name), size: ButtonSize.Small);

    static SceneObject[] Page(string title, CloudStorageDemo demo, params SceneObject[] parts) => Workbench.Screen(
        "Before the start, put the server's address into TALLYVALE_CLOUD and an access token into TALLYVALE_CLOUD_TOKEN.",
        Dialog(title, 11.8f, [Paragraph($"A picture travels to {Address} and back. The log tells what happens."), .. parts]).With(demo));
}

/// <summary>What both demos need: a picture to send, and a log of what came back.</summary>
public abstract class CloudStorageDemo : Component
{
    public string token = "", imageToUpload = "";

    /// <summary>
    /// The folder is dropped and the rest escaped for use in a path: "forest/forest-1-sky" becomes
    /// "forest-1-sky".
    /// </summary>
    protected string ImageName => Uri.EscapeDataString(Path.GetFileName(imageToUpload));
    /// <summary>
    /// Reads the picture's first file from disk at each access. An unknown picture raises
    /// FileNotFoundException, so use this inside a step given to Attempt if the failure is only to
    /// be logged.
    /// </summary>
    protected byte[] Image => File.ReadAllBytes(World.Resources.Picture(imageToUpload)?.Files[0].Path ?? throw new FileNotFoundException(imageToUpload));

    protected static void LogEntries(IMetadataHolder holder)
    {
        foreach (var (key, value) in holder.Metadata)
            Log.Info($"{key} : {value}");
    }

    protected static void LogFile(ReadResult result)
    {
        Log.Info($"File: {result.File.Length} bytes");
        LogEntries(result);
    }

    /// <summary>
    /// The step is called inside the try, so exceptions thrown before its first await are caught as
    /// well. The returned task then completes normally, and the caller goes on as after a success.
    /// </summary>
    protected static async Task Attempt(string announcement, Func<Task> step)
    {
        Log.Info(announcement);
        try
        {
            await step();
        }
        catch (Exception e)
        {
            Log.Write(new(LogLevel.Error, "That failed", e));
        }
    }
}

/// <summary>Goes once through all that the signed-access route can do.</summary>
public sealed class CloudStorageSasServiceDemo : CloudStorageDemo
{
    public string cloudStorageUri = "";

    /// <summary>
    /// The tag of the last successful write. Update and Delete send it to say which version of the
    /// file they mean.
    /// </summary>
    public string ETagCache { get; private set; } = "";

    protected override void OnStarted()
    {
        if (token == "")
            Log.Info("The demo needs a token.");
        else
            Play().Forget("the demo of the signed-access route");
    }

    /// <summary>
    /// The order matters: the update and the delete need the tag of an earlier write, and the reads
    /// need the file to be there.
    /// </summary>
    async Task Play()
    {
        var service = new CloudStorageSasService(new SasProviderWithAuthTokenService(token, cloudStorageUri, Service.Patience), new BlobStorageService(Service.Patience));
        var path = $"{AppInfoUtility.GetBundleId().ToLowerInvariant()}/profile1/{ImageName}";
        // If this fails, ETagCache stays as it was and the update is tried all the same.
        await Attempt("Try Create", async () =>
        {
            Log.Info($"Uploading to: {path}");
            var result = await service.Create(new() { File = Image, Metadata = Properties(1, 2, 3) }, path);
            Log.Info("File successfully created.");
            LogEntries(result);
            ETagCache = result.GetETag();
        });
        await Attempt("Try Upload", async () =>
        {
            Log.Info($"Uploading to: {path}");
            var result = await service.Update(new() { Identifier = ETagCache, File = Image, Metadata = Properties(4, 5, 6) }, path);
            Log.Info("File successfully uploaded.");
            LogEntries(result);
            // Takes the place of the tag from the create, so that the delete below names the
            // updated version. After a failed update the older tag stays.
            ETagCache = result.GetIdentifier();
        });
        Log.Info("Try Download");
        // From here on the steps run outside Attempt: the first failure ends the sequence, skips
        // what follows, the delete included, and passes to Forget.
        LogFile(await service.Read(path));
        Log.Info("Try Get Metadata");
        LogEntries(await service.GetMetadata(path));
        Log.Info("Try List");
        Log.Info(JsonConvert.SerializeObject((await service.GetMetadataList()).Inventory));
        Log.Info("Try Delete");
        await service.Delete(path, ETagCache);
    }

    /// <summary>
    /// Properties(4, 5, 6) gives additionalprop4 = string4 up to additionalprop6 = string6. The
    /// create uses 1 to 3, so the logged entries tell the two writes apart. The numbers must
    /// differ, for ToDictionary throws on a repeated key.
    /// </summary>
    static Dictionary<string, string> Properties(params int[] numbers) =>
        numbers.ToDictionary(static number => $"additionalprop{number}", static number => $"string{number}");
}

/// <summary>Offers the operations of the proxy route one by one.</summary>
public sealed class CloudStorageFrontEndProxyServiceDemo : CloudStorageDemo, IProgress<float>
{
    public CloudStorageConfig.StagingPhase stagingPhase;
    public CloudStorageScriptableConfig scriptableConfig = new();

    /// <summary>
    /// Made at the first use and then kept, so token, stagingPhase and scriptableConfig must be set
    /// before the first operation; later changes have no effect on it.
    /// </summary>
    CloudStorageFrontEndProxyWithAuthTokenService Service => field ??= new(token, scriptableConfig.GetUri(stagingPhase));
    string ResourcePath => $"profile1/{ImageName}";
    /// <summary>
    /// Computed from the picture on disk at each access. Upload and Delete both send it as the
    /// identifier, so they agree only while that picture stays the same.
    /// </summary>
    string Sum => MD5Utility.CalculateBase64EncodedMD5(Image);

    public Task Upload() => Attempt($"Uploading to: {ResourcePath}", async () =>
    {
        Dictionary<string, string> metadata = new() { ["additionalprop1"] = "string", ["additionalprop2"] = "string", ["additionalprop3"] = "string" };
        var result = await Service.Update(new() { File = Image, Metadata = metadata, Identifier = Sum }, ResourcePath);
        Log.Info($"File successfully uploaded to: {result.PathToResource}");
    });

    /// <summary>
    /// The demo passes itself as the receiver of progress, which arrives in Report.
    /// </summary>
    public Task Download() => Attempt($"Downloading file from {ResourcePath}", async () => LogFile(await Service.Read(ResourcePath, this)));

    /// <summary>
    /// Sum is worked out when Attempt runs the step, so a missing picture is logged like a failed
    /// request.
    /// </summary>
    public Task Delete() => Attempt($"Deleting file at {ResourcePath}", () => Service.Delete(ResourcePath, Sum));

    public Task Peek() => Attempt($"Peek at: {ResourcePath}", async () => Log.Info(JsonConvert.SerializeObject((await Service.GetMetadata(ResourcePath)).Metadata)));

    public Task List() => Attempt("Listing files in cloud storage", async () => Log.Info(JsonConvert.SerializeObject((await Service.GetMetadataList()).Inventory)));

    /// <summary>
    /// Expects a fraction, as the format multiplies by 100: 0.5 is logged as 50.00 %.
    /// </summary>
    public void Report(float value) => Log.Info($"Progress: {value.ToString("P", CultureInfo.InvariantCulture)}");
}
