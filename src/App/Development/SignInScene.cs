/*
 * Offers the steps of an OAuth sign-in as buttons, with the service's settings typed into fields.
 * The manager is wrapped by the streams and those by the button functions, so they are made in
 * that order, and all end up on the same carrier object. Nothing is sent until a button is
 * pressed.
 */
using Vexo.Backend.OAuth;
using static Quillfen.Engine.Layouts;
using static Quillfen.Tallyvale.Widgets;

namespace Quillfen.Tallyvale;

/// <summary>Tries a sign-in service by hand, without any account screen.</summary>
static class SignInScene
{
    public static SceneDefinition Definition { get; } = new("SignIn", static _ =>
    {
        // The carrier is also the scene object of these components, so it must be part of the
        // returned scene.
        var carrier = OAuthManager.Build();
        var manager = carrier.Get<OAuthManager>()!;
        var streams = new OAuthRxManager(manager);
        var buttons = new RxButtonFunction(streams);
        var (page, token, revoke) = (new TextField(), new TextField(), new TextField());
        // Only these two have a starting value; the addresses of the service begin empty.
        var (client, redirect) = (new TextField { Text = "tallyvale" }, new TextField { Text = "http://127.0.0.1:12345" });
        return
        [
            carrier.With(streams, buttons),
            .. Workbench.Screen("Paste the addresses of a sign-in service. The log tells what it answers.",
                Dialog("Sign-in", 11.8f,
                    Line("Page", page), Line("Token", token), Line("Revoke", revoke), Line("Client", client), Line("Redirect", redirect),
                    Row(
                        Offer("Sign in", buttons.rxAuthenticate), Offer("Cancel", buttons.rxCancelAuthenticate),
                        Offer("Renew", buttons.rxRefresh), Offer("Give back", buttons.rxRevoke))
                ).Gap(0.08f)),
        ];

        // Makes a button that first copies all five fields into the manager and then runs its
        // operation. The fields are read at the press, so an edit counts from the next button on,
        // without a separate step to apply it.
        SceneObject Offer(string name, Action operation) => Button(name, () =>
        {
            manager.OverrideSettings(new()
            {
                authorizationEndpoint = page.Text,
                tokenEndpoint = token.Text,
                revokeTokenEndpoint = revoke.Text,
                clientId = client.Text,
                redirectUri = redirect.Text,
            });
            operation();
        }, size: ButtonSize.Small);
    });

    /// <summary>
    /// The field is named after its label, as in "Page field", which tells the five apart.
    /// </summary>
    static SceneObject Line(string name, TextField field) => Labelled(name, Field(field, placeholder: "none").Named(name + " field"), controlShare: 4);
}
