using System.Reactive.Threading.Tasks;
using Autofac;

namespace Zumlo.Family;

/// <summary>The prompt for a review that a device's store shows, if it wants to. A desktop has none.</summary>
public interface IStoreReview
{
    /// <exception cref="StoreReviewException">The store has refused.</exception>
    Task<object> RequestReviewFlow();

    /// <inheritdoc cref="RequestReviewFlow"/>
    Task LaunchReviewFlow(object reviewInfo);
}

public sealed class StoreReviewException(string errorCode) : Exception(errorCode);

/// <summary>Finishes what the rating dialog has begun, also after it has closed.</summary>
public sealed class RateAppManager : Component
{
    public void RequestInAppRateDialog() => this.Run(async token =>
    {
        if (World.Scope.ResolveOptional<IStoreReview>() is not { } store)
            return;
        try
        {
            await store.LaunchReviewFlow(await store.RequestReviewFlow().Within(token)).Within(token);
        }
        catch (StoreReviewException e)
        {
            AnalyticsHelper.LogEvent("Rate Dialog Error Requesting Review");
            Log.Error($"RateAppManager.OnShowInAppRateDialogRequestError error:{e.Message}");
        }
    });

    /// <returns>Why the letter has not arrived, if so.</returns>
    public async Task<Exception?> SendUserFeedbackToSlackChannel(IEnumerable<KeyValuePair<string, string>> formFields)
    {
        try
        {
            await SlackMessageSender.SendMessage(formFields, null, null, null).DefaultIfEmpty("").ToTask();
            return null;
        }
        catch (Exception e)
        {
            // Not the answer's text: an error page may quote the parent's letter.
            Log.Error($"RateAppManager.SendUserFeedbackToSlackChannel exception:{e.Summary()}");
            return e;
        }
    }
}
