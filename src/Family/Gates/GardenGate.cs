using static Zumlo.Family.FamilyLook;

namespace Zumlo.Family;

/// <summary>The garden gate on whose board both tests for grown-ups stand.</summary>
static class GardenGate
{
    /// <param name="parts">Each at its place on the board.</param>
    public static SceneObject Build(Caption instruction, float instructionSize, Button close, params IEnumerable<SceneObject> parts) => Stack(
    [
        new SceneObject("Gate", 0, -0.04f) { new Sprite("screens/gate/gate-panel") },
        Paragraph(new LocalizeText("gate_title"), 0.5f, Wood).Sized(7.6f, 0.7f).At(0, 2.72f),
        Paragraph(instruction, instructionSize, Wood).Sized(7.6f, 0.55f).At(0, 2.12f),
        .. parts,
        CloseButton(close).At(4.2f, 3.66f),
    ]).Named("Panel").With(new Hitbox()).Sized(9.2f, 7.8f).Align(0.5f, 0.5f);
}
