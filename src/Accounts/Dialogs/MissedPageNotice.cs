using Vexo.Backend.OAuth;

namespace Quillfen.AccountServices;

/// <summary>Shows the address of a web page that no browser has opened. A sign-in tells of it by itself, and a sign-out has nothing to show.</summary>
sealed class MissedPageNotice(IUserDialogManager userDialog, OAuthSettings signIn) : Component
{
    protected override void OnCreated() => World.Application.PageMissed.Subscribe(this, OnPageMissed);

    void OnPageMissed(string address)
    {
        if (address.Split('?')[0] is var page && page != signIn.authorizationEndpoint && page != signIn.sessionDestructionEndpoint)
            userDialog.RequestChoice(LegacyLocalizationManager.Text("Quillfen.StatusMenu.NoBrowserTitle"), address, LoginAccessControllerExtensions.Ok, null)
                .Answer(LifeToken).Forget("the notice of a missing browser");
    }
}
