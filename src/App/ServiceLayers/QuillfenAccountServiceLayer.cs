using System.Reactive;
using Quillfen.Tallyvale.Localization;
using Vexo.NumberSentenceToSpeech;
using Zumlo.Profiles;

namespace Quillfen.Tallyvale;

/// <summary>Playing as one of several profiles, in a classroom or with a school's account.</summary>
public sealed class QuillfenAccountServiceLayer(
    IProfileSessionManager profileSessionManager,
    AppPrefManager appPrefManager,
    INumberSentenceToSpeechPlayer numberSentenceToSpeechPlayer) : IAppContextServiceLayer, IDisposable
{
    // The grown-ups' screens lie outside the game, behind the menu of the session.
    public bool CanShowParentArea() => false;
    public void GoToParentArea() => profileSessionManager.GetCurrent()?.Quit().Forget("leaving the game");

    public bool CanShowRateAppDialog() => false;
    public IObservable<Unit> RequestRateApp() => throw new NotImplementedException("Only the family layer asks for a rating.");

    public bool CanShowProfileSessionMenu() => true;

    public Task<string> InitializeNumberSentenceToSpeechPlayer() => numberSentenceToSpeechPlayer.InitializeLanguage(
        TextManager.GetCultureInfoFromTextMgrLanguagePair(appPrefManager.CurrentLanguage, appPrefManager.CurrentSubLanguage));

    // All that it uses belongs to the application, which ends it.
    public void Dispose() { }
    public void Destroy() { }
}
