namespace Quillfen.Tallyvale.Localization.NbrUtil;

/// <summary>Numbers as the game shows them on paper: in the child's own digits, with a dark rim that lets every colour be read.</summary>
public static class NumberText
{
    /// <summary>Width of the rim, as a share of the size.</summary>
    const float Rim = 0.036f;

    /// <summary>What the game writes and draws its rims with.</summary>
    public static readonly Colour Ink = Colour.FromHex("3A2340");

    public static SceneObject Build(string name, float x, float y, float size) => new(name, x, y, -0.02f)
    {
        new TextMesh { CharacterSize = size, OutlineColour = Ink, OutlineWidth = size * Rim },
        new NbrAutoFont(),
    };

    public static void Resize(TextMesh number, float size) => (number.CharacterSize, number.OutlineWidth) = (size, size * Rim);
}
