using System.Reactive;

namespace Quillfen.Tallyvale;

/// <summary>What differs between playing alone, with a school's account and with a family's.</summary>
public interface IAppContextServiceLayer
{
    void GoToParentArea();
    IObservable<Unit> RequestRateApp();
    bool CanShowRateAppDialog();
    bool CanShowParentArea();
    bool CanShowProfileSessionMenu();

    /// <summary>The child has come to a point that its parents may like to hear of. Only a family's layer has somebody to tell.</summary>
    void ReachMilestone(string name) { }

    /// <summary>Makes the voice ready for this layer's language, and returns the language's code.</summary>
    Task<string> InitializeNumberSentenceToSpeechPlayer();
}

/// <summary>The layer in use, for code that gets no services handed in.</summary>
public static class AppContextLayerHelper
{
    public static IAppContextServiceLayer? implementation;
}
