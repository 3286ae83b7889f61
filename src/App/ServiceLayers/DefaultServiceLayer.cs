using System.Reactive;
using Quillfen.Tallyvale.Localization;
using Vexo.NumberSentenceToSpeech;
using Zumlo.Profiles;

namespace Quillfen.Tallyvale;

/// <summary>Playing alone on this device: one profile, no account, nothing leaves the house.</summary>
public sealed class DefaultServiceLayer(AppPrefManager prefManager, INumberSentenceToSpeechPlayer numberSentenceToSpeechPlayer) : IAppContextServiceLayer
{
    /// <summary>The one who plays.</summary>
    public IProfile Profile { get; } = new Profile("auto", "auto");

    public IAnalytics Analytics { get; } = new DebugLogAnalytics();

    // The parents' area of this layer is a window of the main menu, which needs no way there.
    public bool CanShowParentArea() => true;
    public void GoToParentArea() => throw new NotImplementedException("Without an account the parents' area is a window of the main menu.");

    public bool CanShowRateAppDialog() => false;
    public IObservable<Unit> RequestRateApp() => throw new NotImplementedException("Only the family layer asks for a rating.");

    public bool CanShowProfileSessionMenu() => false;

    public Task<string> InitializeNumberSentenceToSpeechPlayer() => numberSentenceToSpeechPlayer.InitializeLanguage(
        TextManager.GetCultureInfoFromTextMgrLanguagePair(prefManager.CurrentLanguage, prefManager.CurrentSubLanguage));
}
