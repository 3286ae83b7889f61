using Newtonsoft.Json;
using Vexo.Net;

namespace Zumlo.Family;

/// <summary>Something that a child has done, as the family's backend is told of it.</summary>
public sealed record ZumloUserEvent(
    [property: JsonRequired] string event_type, string? user_id, Dictionary<string, string?> user_properties, Dictionary<string, string?> event_properties);

/// <summary>Tells the backend of the children's milestones, in order and one at a time. What has not been accepted yet waits in a file.</summary>
public sealed class ZumloEventManager
{
    readonly ZumloFamilyManager zumloFamilyManager;
    readonly string endpoint;
    readonly SafeFile file = new(pathToQueuedZumloEvents) { KeepsCopy = false }; // it would hold what has been sent since
    bool isSending;

    /// <param name="endpoint">Empty: events only wait.</param>
    public ZumloEventManager(ZumloFamilyManager zumloFamilyManager, string endpoint)
    {
        (this.zumloFamilyManager, this.endpoint) = (zumloFamilyManager, endpoint);
        LoadUnsentEvents();
        zumloFamilyManager.Run(SendUnsentEvents);
        // On the next day the stored token has run out, and the first pass is refused.
        zumloFamilyManager.LoginAccessController.OnSuccessfulAuthentication += _ => zumloFamilyManager.Run(SendAfterRunningPass);
    }

    public static string pathToQueuedZumloEvents => Path.Combine(World.Current.Application.DataFolder, "queuedZumloEvents.json");

    public Queue<ZumloUserEvent> UnsentEvents { get; private set; } = [];

    /// <summary>What is left of one family's events must not go out in the name of the next.</summary>
    public static void ForgetAll()
    {
        World.Current.Scenes.Find<ZumloFamilyManager>()?.ZumloEventManager?.UnsentEvents.Clear();
        try
        {
            new SafeFile(pathToQueuedZumloEvents).DeleteWithoutTrace();
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException) // held by another program, which must not hold up a logout
        {
            Log.Error($"The milestones that were not sent are still on the disk: {e.Message}");
        }
    }

    /// <summary>For the current child.</summary>
    public void TriggerMilestoneEvent(string milestoneName)
    {
        if (!zumloFamilyManager.IsAlive)
            throw new InvalidOperationException("ZumloEventManager is not initialised!");
        var profile = zumloFamilyManager.ProfileManager.Current ?? throw new InvalidOperationException("A milestone needs a current profile.");
        UnsentEvents.Enqueue(new("[FAM] Milestone Reached", zumloFamilyManager.Session.GetUserId(), [], new()
        {
            ["profile_id"] = profile.Id,
            ["app_name"] = AppInfoUtility.GetBundleId(),
            ["milestone_name"] = milestoneName,
            ["player_name"] = profile.Nickname,
            ["app_version"] = World.Current.Application.Version,
        }));
        SaveUnsentEvents();
        zumloFamilyManager.Run(SendUnsentEvents);
    }

    // The texts name children, and stay out of the log.
    void LoadUnsentEvents()
    {
        try
        {
            if (file.Exists)
                UnsentEvents = file.Read(static text => JsonConvert.DeserializeObject<ZumloUserEvent[]>(text.ReadToEnd()) is { } events && !events.Contains(null)
                    ? new Queue<ZumloUserEvent>(events)
                    : throw new JsonException("It is no list of events."));
        }
        catch (Exception e) when (e is JsonException or IOException or UnauthorizedAccessException)
        {
            Log.Error($"LoadUnsentEvents decoding json:  Exception:{e.Message}");
            file.KeepAside("its events cannot be read");
            SaveUnsentEvents();
        }
    }

    void SaveUnsentEvents()
    {
        try
        {
            file.Write(writer => writer.Write(JsonConvert.SerializeObject(UnsentEvents)));
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException)
        {
            Log.Error($"SaveUnsentEvents decoding json:  Exception:{e.Message}");
        }
    }

    async Task SendAfterRunningPass(CancellationToken token)
    {
        await After.Until(() => !isSending, token);
        await SendUnsentEvents(token);
    }

    // A pass that is running also takes what is queued meanwhile.
    async Task SendUnsentEvents(CancellationToken token)
    {
        if (isSending || endpoint == "")
            return;
        isSending = true;
        try
        {
            while (UnsentEvents.TryPeek(out var first) && await Send(first, token))
                // A logout may have emptied the queue while the request was on its way.
                if (UnsentEvents.TryPeek(out var still) && ReferenceEquals(still, first))
                {
                    UnsentEvents.Dequeue();
                    SaveUnsentEvents();
                }
        }
        finally
        {
            isSending = false;
        }
    }

    async Task<bool> Send(ZumloUserEvent userEvent, CancellationToken token)
    {
        if (zumloFamilyManager.Session.Data.token?.access_token is not { Length: > 0 } accessToken)
            return false;
        var request = new WebRequest("POST", endpoint) { Headers = { ["Authorization"] = $"Bearer {accessToken}" } }.SetJson(JsonConvert.SerializeObject(userEvent));
        try
        {
            await request.Send(token);
            return true;
        }
        catch (WebRequestException e)
        {
            Log.Error($"A milestone could not be sent, and waits: {nameof(WebRequestErrorException)} {request.Method} {e.Error}");
            return false;
        }
    }
}
