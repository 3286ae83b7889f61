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

    // Not the answer's text: an error page may quote the parent's letter.
    public void SendUserFeedbackToSlackChannel(IEnumerable<KeyValuePair<string, string>> formFields) =>
        SlackMessageSender.SendMessage(formFields, null, null, null).Subscribe(this, static _ => { }, static e =>
            Log.Error($"RateAppManager.SendUserFeedbackToSlackChannel exception:{e.Summary()}"));
}
