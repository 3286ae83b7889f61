using System.Reactive;

namespace Quillfen.Tallyvale.Tests;

/// <summary>Somebody who hears of a child's milestones, and may be asked for a rating, until the game ends.</summary>
sealed class Parents : IAppContextServiceLayer
{
    readonly IObservable<Unit>? rating;

    public Parents(IObservable<Unit>? rating = null)
    {
        this.rating = rating;
        AppContextLayerHelper.implementation = this;
    }

    public List<string> Milestones { get; } = [];

    public void ReachMilestone(string name) => Milestones.Add(name);
    public IObservable<Unit> RequestRateApp() => rating ?? throw new InvalidOperationException("Nobody asked for a rating.");
    public bool CanShowRateAppDialog() => rating != null;
    public bool CanShowParentArea() => false;
    public bool CanShowProfileSessionMenu() => false;
    public void GoToParentArea() { }
    public Task<string> InitializeNumberSentenceToSpeechPlayer() => Task.FromResult("en");
}
