using System.Reactive;
using System.Reactive.Linq;
using Quillfen.Tallyvale.Localization;
using Vexo.NumberSentenceToSpeech;
using Zumlo.Family;

namespace Quillfen.Tallyvale;

/// <summary>Playing in a family: behind a gate the parents have an area of their own, and the game speaks the device's language.</summary>
public sealed class ZumloFamilyServiceLayer(Lazy<ZumloFamilyManager> manager, INumberSentenceToSpeechPlayer numberSentenceToSpeechPlayer) : IAppContextServiceLayer
{
    ZumloFamilyManager Zumlo => manager.Value;

    public bool CanShowParentArea() => true;
    public void GoToParentArea() => Zumlo.GoToGameMenu();

    public bool CanShowRateAppDialog() => true;
    public IObservable<Unit> RequestRateApp() => Zumlo.UserDialogManager.RequestRateApp().Select(static _ => Unit.Default);

    public bool CanShowProfileSessionMenu() => false;

    public void ReachMilestone(string name)
    {
        if (Zumlo.ProfileManager.Current != null) // not for the player without a name
            Zumlo.ZumloEventManager.TriggerMilestoneEvent(name);
    }

    public Task<string> InitializeNumberSentenceToSpeechPlayer() => numberSentenceToSpeechPlayer.InitializeLanguage(TextManager.GetCurrentCultureFromSystemLanguage());
}
