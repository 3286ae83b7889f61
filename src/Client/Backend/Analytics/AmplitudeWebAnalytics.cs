using System.Globalization;
using System.Security.Cryptography;
using System.Text;

namespace Quillfen.Tallyvale;

/// <summary>Gathers events and sends them in batches, one batch at a time. What is not sent yet outlives a restart.</summary>
public sealed class AmplitudeWebAnalytics(AmplitudeWebService webService, AmplitudeWebUnsentEventStorer unsentEventStorer, AmplitudeWebService.Settings settings)
    : IAnalytics, IDisposable
{
    const int EventsOfFirstBatch = 5;

    readonly AmplitudeUserState userState = new();
    readonly CancellationTokenSource life = new();
    bool isFirstRequestDone, isSending, isSendDue;
    int requestCount;

    // The stored events come first whoever asks first: storing a queue without them would wipe them out.
    CappedQueue<AmplitudeEvent> events => field ??= Restore();

    /// <summary>The key that is sent is that of the settings.</summary>
    public void Initialize(string apiKey, string appName)
    {
        var application = World.Current.Application;
        var deviceHash = BitConverter.ToInt32(SHA256.HashData(Encoding.UTF8.GetBytes($"{Device.Model} {Device.OperatingSystem}")));
        userState.GeneralUserProperties = userState.GeneralUserProperties with
        {
            deviceId = deviceHash.ToString(CultureInfo.InvariantCulture),
            platform = application.Platform.ToString(),
            osName = Device.OperatingSystem,
            country = RegionInfo.CurrentRegion.NativeName,
            language = application.Language.EnglishName,
            deviceModel = Device.Model,
        };
        foreach (var (name, value) in AnalyticsHelper.DefaultUserProperties(appName))
            userState.CustomUserProperties[name] = value;
        Send().Forget("analytics");
    }

    public void LogEvent(string eventName) => LogEvent(eventName, []);

    public void LogEvent(string eventName, Dictionary<string, object> properties)
    {
        requestCount++;
        events.Enqueue(new(eventName, properties, userState));
        unsentEventStorer.Save(events);
        if (requestCount < settings.minEventPerBatch && (isFirstRequestDone || requestCount < EventsOfFirstBatch))
            return;
        (isFirstRequestDone, requestCount) = (true, 0);
        Send().Forget("analytics");
    }

    public void SetUserProperty(string propertyName, string value) => userState.CustomUserProperties[propertyName] = value;
    public void SetUserProperty(string propertyName, int value) => userState.CustomUserProperties[propertyName] = value;
    public void SetUserProperty(string propertyName, bool value) => userState.CustomUserProperties[propertyName] = value;
    public void SetUserID(string userID) => userState.GeneralUserProperties.userId = userID;

    public void Dispose()
    {
        life.Cancel();
        unsentEventStorer.Save(events);
    }

    CappedQueue<AmplitudeEvent> Restore()
    {
        var queue = new CappedQueue<AmplitudeEvent>(settings.maxUnsentEventStorage);
        queue.AddRange(unsentEventStorer.GetUnsentEvents().OrderBy(static happened => happened.Time));
        return queue;
    }

    /// <summary>Sends one batch: now, or after the one that is on its way.</summary>
    async Task Send()
    {
        isSendDue = !string.IsNullOrEmpty(settings.endpoint);
        if (isSending)
            return;
        isSending = true;
        try
        {
            while (isSendDue && events.Count > 0)
            {
                isSendDue = false;
                await SendBatch([.. events.Take(settings.maxEventPerBatch)]);
            }
        }
        finally
        {
            isSending = false;
        }
    }

    async Task SendBatch(AmplitudeEvent[] batch)
    {
        try
        {
            await webService.PostAnalytics(batch, life.Token);
        }
        catch (WebRequestException e)
        {
            // Not the answer's text: a refusal quotes the key.
            Log.Warning($"{nameof(AmplitudeWebAnalytics)} batch of {batch.Length} not sent, Error={e.ResponseCode} : {e.Error}");
            return;
        }
        // A full queue may have dropped some of the batch meanwhile.
        events.Dequeue(events.Count(batch.Contains));
        unsentEventStorer.Save(events);
    }
}
