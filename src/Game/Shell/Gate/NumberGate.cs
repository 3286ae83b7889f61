using Quillfen.Tallyvale.Core.UI;
using Quillfen.Tallyvale.Localization;
using Quillfen.Tallyvale.Utilities;

namespace Quillfen.Tallyvale;

/// <summary>The garden gate with its board of digits, for the scenes whose buttons are not all for children.</summary>
public static class NumberGate
{
    static readonly Colour ink = Colour.FromHex("6B4150"), leaf = Colour.FromHex("2B5634");

    public static SceneObject Build(TextManager textManager)
    {
        TextMesh first = new() { CharacterSize = 0.46f, Colour = leaf }, second = new() { CharacterSize = 0.46f, Colour = leaf };
        var digits = Enumerable.Range(1, 9).Select(static value => new BT_AgeGateNum { m_Value = value }).ToList();
        var close = new BT_CloseAgeGateNum();
        var locker = new AgeGateLocker();
        var size = new CamOrthoSync { m_ForcedOri = 5, m_ForceScaleOri = Vector3.One };

        // Full size from the start: the second tap of a double click must not close the gate while it grows.
        var shade = new SceneObject("Shade", z: 1, active: false) { new Sprite("screens/gate/gate-backdrop"), new BoxCollider(10, 8.6f) };
        var root = new SceneObject("Popup", active: false)
        {
            size,
            new SceneObject("Panel", 0, -0.04f, 0.5f) { new Sprite("screens/gate/gate-panel") },
            Line("Title", "Gate.Title", 2.8f, 0.52f),
            Line("Instruction", "Gate.Numbers", 2.22f, 0.28f),
            Word(1, -1.95f, first),
            Word(2, 1.95f, second),
            digits.Select(Digit),
            new SceneObject("Close", 4.2f, 3.66f) { new Sprite("ui/ui-close"), new CircleCollider(0.65f), close },
        };

        var gate = new AgeGatePopUpNum(textManager)
        {
            m_Tilte = root.Child("Title").Get<TextMesh>(),
            m_Content = root.Child("Instruction").Get<TextMesh>(),
            m_X = first,
            m_Y = second,
            m_Root = root,
            m_Quad = shade,
            m_LBT = digits,
            m_CamSync = size,
        };
        digits.ForEach(digit => digit.m_AgeGate = gate);
        close.m_AgeGate = gate;
        locker.m_AgeGate = gate;
        return new("ParentalGate", z: -10)
        {
            gate,
            shade,
            root,
            new SceneObject("Locker", z: 1.1f) { new BoxCollider(24, 10.6f) { Enabled = false }, locker },
        };
    }

    static SceneObject Line(string name, string key, float y, float size) => new(name, 0, y)
    {
        new TextMesh { CharacterSize = size, Colour = ink },
        new AutoMultiligual { Key = key },
    };

    static SceneObject Word(int place, float x, TextMesh text) => new($"Word{place}", x, 1.38f)
    {
        new Sprite($"screens/gate/gate-word-{place}"),
        new SceneObject("Text", 0.14f, z: -0.01f) { text },
    };

    // Three by three, 1 in the upper left corner. The button springs to its full size, so its place carries the scale.
    static SceneObject Digit(BT_AgeGateNum digit)
    {
        var (row, column) = Math.DivRem(digit.m_Value - 1, 3);
        return new($"Digit{digit.m_Value}", -1.78f + 1.78f * column, -0.04f - 1.38f * row, scale: 0.9f)
        {
            new SceneObject("Button")
            {
                new Sprite($"screens/gate/gate-digit-{digit.m_Value}"),
                new CircleCollider(0.72f),
                digit,
                new SceneObject("Glyph", 0, -0.05f, -0.01f, scale: 0.262f) { digit.m_Glyph },
            },
        };
    }
}
