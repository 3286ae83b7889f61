using Quillfen.Tallyvale.Core.UI;
using Quillfen.Tallyvale.Localization;
using Quillfen.Tallyvale.Utilities;
using static Quillfen.Engine.Layouts;

namespace Quillfen.Tallyvale;

/// <summary>The garden gate with its board of digits, for the scenes whose buttons are not all for children.</summary>
public static class NumberGate
{
    const string Art = "screens/gate/gate-";

    static readonly Colour ink = Colour.FromHex("6B4150"), leaf = Colour.FromHex("2B5634");

    public static SceneObject Build(TextManager textManager)
    {
        var gate = new AgeGatePopUpNum(textManager)
        {
            m_Tilte = new Label { CharacterSize = 0.52f, Colour = ink },
            m_Content = new Label { CharacterSize = 0.28f, Colour = ink },
            m_X = new Label { CharacterSize = 0.46f, Colour = leaf },
            m_Y = new Label { CharacterSize = 0.46f, Colour = leaf },
            m_Root = new("Popup", active: false),
            m_Quad = new("Shade", z: 1, active: false),
            m_LBT = [.. Enumerable.Range(1, 9).Select(static value => new BT_AgeGateNum { m_Value = value })],
            m_CamSync = new CamOrthoSync { m_ForcedOri = 5, m_ForceScaleOri = Vector3.One },
        };
        return new("ParentalGate", z: -10)
        {
            gate,
            // Full size from the start: a tap beside the first must not close the gate while it grows.
            gate.m_Quad.With(new Sprite(Art + "backdrop"), new BoxCollider(10, 8.6f)).Holding(DoubleClickShield.Build()),
            gate.m_Root.With(gate.m_CamSync).Holding(
                new SceneObject("Panel", z: 0.5f) { new Sprite(Art + "panel") },
                Column(
                    Line(gate.m_Tilte, "Gate.Title").High(0.6f),
                    Line(gate.m_Content, "Gate.Numbers").High(0.4f),
                    Row(Word(1, gate.m_X), Word(2, gate.m_Y)).Margin(new(0, 0.05f, 0, 0.17f)),
                    Grid(3, gate.m_LBT.Select(Digit)).Gap(0.48f, 0.08f).Align(0.5f, null),
                    Picture("ui/ui-close").Named("Close").With(new CircleCollider(0.65f), new BT_CloseAgeGateNum()).Pin(1, 1, new(0.4f, 0.56f))
                ).Named("Board").Gap(0.08f).Wide(7.64f).Pad(new(0, 0.27f, 0, 0))),
            new SceneObject("Locker", z: 1.1f) { new BoxCollider(24, 10.6f) { Enabled = false }, new AgeGateLocker() },
        };
    }

    static SceneObject Line(TextMesh text, string key) => Stack().Named(key).With(text, new AutoMultiligual { Key = key });

    // The seeds that tell the order lie at the left.
    static SceneObject Word(int place, TextMesh text) => Picture($"{Art}word-{place}").Named($"Word{place}").Holding(Stack().With(text)).Pad(new(0.65f, 0, 0.37f, 0));

    // The button springs to its full size, so the object above it carries the scale.
    static SceneObject Digit(BT_AgeGateNum digit) => Stack(new SceneObject("Scale", scale: 0.9f)
    {
        new SceneObject("Button")
        {
            new Sprite($"{Art}digit-{digit.m_Value}"),
            new CircleCollider(0.72f),
            digit,
            new SceneObject("Glyph", 0, -0.05f, -0.01f, scale: 0.262f) { digit.m_Glyph },
        },
    }).Named($"Digit{digit.m_Value}").Sized(1.3f, 1.3f);
}
