namespace Quillfen.Tallyvale;

/// <summary>Puts a thing that the program needs only once into the first scene that asks for it, and goes. Nothing in the game uses this class.</summary>
public sealed class BootLoader : Component
{
    static readonly List<SceneObject> uniqueInstances = [];

    public Template? templateToInstantiate;

    /// <summary>Whether the thing stays when scenes are loaded.</summary>
    public bool keepAlive;

    public static bool InstanceExists(Template template)
    {
        uniqueInstances.RemoveAll(static thing => !thing.IsAlive);
        return uniqueInstances.Exists(thing => thing.Name == template.Name);
    }

    protected override void OnCreated()
    {
        if (templateToInstantiate != null && !InstanceExists(templateToInstantiate))
        {
            var thing = templateToInstantiate.Copy();
            thing.Name = templateToInstantiate.Name;
            if (keepAlive)
                thing.OutliveScenes();
            uniqueInstances.Add(thing);
            thing.Add(new Listed());
        }
        Owner.Destroy();
    }

    sealed class Listed : Component
    {
        protected override void OnDestroyed() => uniqueInstances.Remove(Owner);
    }
}
