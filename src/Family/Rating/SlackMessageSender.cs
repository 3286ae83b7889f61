using Vexo.Net;

namespace Zumlo.Family;

/// <summary>Posts a form to the relay that passes it on to our team's chat.</summary>
public sealed class SlackMessageSender(ZumloFamilyManager manager)
{
    const int RequestSeconds = 10;

    string Relay => manager.BackendSettings.feedbackRelay;

    /// <summary>Yields the relay's answer. Where the settings name no relay, nothing is sent and nothing yielded.</summary>
    /// <param name="channelId">The relay chooses the channel by itself.</param>
    public static IObservable<string> SendMessage(IEnumerable<KeyValuePair<string, string>> formFields, string? channelId, string? fileName, byte[]? bytes) => Observable.Defer(() =>
    {
        if (World.Current.Scenes.Find<ZumloFamilyManager>()?.SlackMessageSender.Relay is not { Length: > 0 } relay)
        {
            Log.Info("The feedback is not sent: the settings name no relay.");
            return Observable.Empty<string>();
        }
        using var form = new MultipartFormDataContent();
        foreach (var (name, value) in formFields)
            form.Add(new StringContent(value), $"\"{name}\"");
        if (bytes != null && !string.IsNullOrWhiteSpace(fileName))
            form.Add(new ByteArrayContent(bytes) { Headers = { ContentType = new("application/octet-stream") } }, "\"File\"", fileName);
        using var body = new MemoryStream();
        form.CopyTo(body, null, CancellationToken.None);

        var request = new WebRequest("POST", $"{relay.TrimEnd('/')}/review").SetBody(body.ToArray(), form.Headers.ContentType!.ToString());
        return ObservableWebRequest.Post(request, timeout: RequestSeconds).Do(static text => Log.Info($"SlackMessageSender response:{text}"));
    });
}
