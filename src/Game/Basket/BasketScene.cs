namespace Quillfen.Tallyvale.Scenes;

/// <summary>The counting basket, which hangs on the main camera and carries the counters.</summary>
public static class BasketScene
{
    public static SceneObject Build() => new("Basket")
    {
        new BkBasket(),
        new SceneObject("Instance"),
        new SceneObject("Created") { new SceneObject("Level"), new SceneObject("Item") },
    };
}
