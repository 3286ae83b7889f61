namespace Zumlo.Family;

/// <summary>The gate of colours and shapes by itself, with the game behind it.</summary>
static class ParentGateScene
{
    public static SceneDefinition Definition { get; } = FamilyScenes.Scene("ZumloFamilyParentGate", static manager =>
        [FamilyTree.Landscape().AtDepth(10), ParentGateController.Build().With(new Opener(manager))]);

    sealed class Opener(ZumloFamilyManager manager) : Component
    {
        protected override void OnStarted() =>
            Get<ParentGateController>()?.Launch(manager, new ParentGateScreenLaunchData(showCloseButton: true)).Subscribe(this, _ => manager.GoToGame());
    }
}
