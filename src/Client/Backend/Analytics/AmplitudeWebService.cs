using Newtonsoft.Json;

namespace Quillfen.Tallyvale;

/// <summary>Posts batches of events to the analytics service.</summary>
public sealed class AmplitudeWebService(AmplitudeWebService.Settings settings)
{
    string ApiKey => settings.ApiKey;

    /// <summary>Answers with the service's own answer.</summary>
    /// <exception cref="WebRequestException">The service has not taken the batch.</exception>
    public async Task<string> PostAnalytics(IEnumerable<AmplitudeEvent> amplitudeEvents, CancellationToken cancellationToken)
    {
        var request = new WebRequest("POST", settings.endpoint) { Timeout = settings.timeout, Headers = { ["Accept"] = "*/*" } };
        await request.SetJson(JsonConvert.SerializeObject(new { api_key = ApiKey, events = amplitudeEvents })).Send(cancellationToken);
        return request.Text;
    }

    public sealed class Settings
    {
        public string ApiKey = "", ExperimentalApiKey = "";

        /// <summary>The whole address, ending in "/2/httpapi". Without one nothing is sent.</summary>
        public string endpoint = "";

        /// <summary>Seconds.</summary>
        public int timeout = 5;

        public int minEventPerBatch = 10, maxEventPerBatch = 30, maxUnsentEventStorage = 100;
    }
}
