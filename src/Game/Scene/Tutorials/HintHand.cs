using Quillfen.Tallyvale.Core.UI;

namespace Quillfen.Tallyvale.Tuto;

/// <summary>The hand that shows gestures. Its fingertip lies on the point that it touches.</summary>
public static class HintHand
{
    const string Up = "characters/hand/hand-up", Down = "characters/hand/hand-down", Drag = "characters/hand/hand-drag";

    /// <summary>Pinned to a place on the screen, and hidden until a hint calls it.</summary>
    public static SceneObject Build()
    {
        var hand = BuildLoose();
        hand.Add(new GUIAnchor());
        hand.Add(new Lean());
        return hand;
    }

    /// <summary>The same for whoever leads it through the world.</summary>
    public static SceneObject BuildLoose() => new("Hand", active: false)
    {
        new Animator(
            new("Invisible", new Clip().Alpha("Picture", (0, 0)), StateChange.On("Apparition", "Apparition")),
            new("Apparition", Appear(), StateChange.AtEnd("Up")),
            new("Up", Hover(), StateChange.If("Drag", "Down"), StateChange.On("ClicRapide", "ClicRapide"), StateChange.On("Disparition", "Disparition")),
            new("Down", Press(), StateChange.IfNot("Drag", "Up")),
            new("ClicRapide", Press().Picture("Picture", (0, Down), (0.2f, Up)), StateChange.AtEnd("Up")),
            new("Disparition", Vanish(), StateChange.AtEnd("Invisible"))),
        new SceneObject("Ring", z: 0.01f, active: false) { new Sprite("characters/hand/hand-ring-1") },
        new SceneObject("Picture") { new Sprite(Up) },
    };

    static Clip Appear() => new Clip()
        .Picture("Picture", (0, Up))
        .Alpha("Picture", (0, 0), (0.25f, 1))
        .Scale("Picture", (0, new(0.6f, 0.6f, 1)), (0.25f, Vector3.One));

    static Clip Hover() => new Clip(loops: true)
        .Picture("Picture", (0, Up))
        .Active("Ring", (0, false))
        .Position("Picture", (0, default), (0.4f, new(0, -0.08f, 0)), (0.8f, default));

    static Clip Press() => new Clip()
        .Position("Picture", (0, default))
        .Picture("Picture", (0, Down), (0.6f, Drag))
        .Active("Ring", (0, true), (0.24f, false))
        .Picture("Ring", (0, "characters/hand/hand-ring-1"), (0.08f, "characters/hand/hand-ring-2"), (0.16f, "characters/hand/hand-ring-3"));

    static Clip Vanish() => new Clip()
        .Alpha("Picture", (0, 1), (0.25f, 0))
        .Scale("Picture", (0, Vector3.One), (0.25f, new(0.6f, 0.6f, 1)));

    /// <summary>Turns the hand about its fingertip near the right edge, so that the rest of it stays in the picture.</summary>
    [HookOrder(13)] // after its anchor
    sealed class Lean : Component
    {
        protected override void OnFrame()
        {
            var share = Math.Clamp((Get<GUIAnchor>()!.m_ViewportPosition.X - 0.75f) / 0.2f, 0, 1);
            Owner.LocalAngles = new(0, 0, -65 * share);
        }
    }
}
