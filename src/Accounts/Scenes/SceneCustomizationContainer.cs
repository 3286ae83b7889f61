/*
 * Adds extra elements to a scene at named anchors. When the container starts, it takes each
 * injected element, finds the places with the same anchor and copies the element's template into
 * each of them at the wanted position among the children. Elements come from the dependency
 * container, where a module can register them, and more can be added later through
 * AddCustomElement.
 */
using static Quillfen.AccountServices.SceneCustomizationContainer;

namespace Quillfen.AccountServices;

/// <summary>Names a place of a screen.</summary>
public enum AnchorPosition { UpperLeft, UpperCenter, UpperRight, MiddleLeft, MiddleCenter, MiddleRight, LowerLeft, LowerCenter, LowerRight }

public enum SiblingIndexMode { First = 0, Last = 1, Index = 2 }

public interface ISceneCustomizationContainer;

/// <summary>Something that an edition adds to a screen, such as a school's logo.</summary>
public interface ISceneCustomElement
{
    Template? Template { get; }
    AnchorPosition Anchor { get; }
    int SiblingIndex { get; }
    SiblingIndexMode SiblingMode { get; }
}

/// <summary>Puts each custom element into all places of its scene that have the element's anchor.</summary>
public sealed class SceneCustomizationContainer(IEnumerable<ISceneCustomElement> sceneCustomElements) : Component, ISceneCustomizationContainer
{
    /// <summary>
    /// Must be filled before the component starts, since OnStarted runs through the elements once
    /// and an empty list leaves them without a place.
    /// </summary>
    public IReadOnlyList<SceneCustomContainer> Containers { get; set; } = [];

    /// <summary>One for the scene, which gives it its places and an object.</summary>
    public static void Bind(ContainerBuilder builder) => builder.Single<SceneCustomizationContainer>();

    protected override void OnStarted()
    {
        // Order matters for elements that share a place: with mode First, a later element lands in
        // front of an earlier one.
        foreach (var element in sceneCustomElements)
            AddCustomElement(element);
    }

    public IEnumerable<SceneCustomContainer> GetContainers(AnchorPosition anchor) => Containers.Where(container => container.anchor == anchor);

    public void AddCustomElement(ISceneCustomElement element)
    {
        // An anchor without a place is no error; the element is then left out.
        foreach (var (place, _) in GetContainers(element.Anchor))
        {
            // The index is worked out before the copy joins the place. With three children, Last
            // gives 3, the final slot of the four there will be. Index mode clamps to the same
            // range, so -2 becomes 0 and 10 becomes 3.
            var index = element.SiblingMode switch
            {
                SiblingIndexMode.First => 0,
                SiblingIndexMode.Last => place.Children.Count,
                SiblingIndexMode.Index => Math.Clamp(element.SiblingIndex, 0, place.Children.Count),
                _ => throw new ArgumentOutOfRangeException(nameof(element), element.SiblingMode, "No such mode."),
            };
            // An element without a template adds nothing.
            element.Template?.Copy(place).MoveAmongSiblings(index);
        }
    }

    public sealed record SceneCustomContainer(SceneObject transform, AnchorPosition anchor);

    public sealed record SceneCustomElement : ISceneCustomElement
    {
        public AnchorPosition Anchor { get; init; }
        public string templateResource = "";
        public Template? template;
        /// <summary>
        /// Counts in Index mode alone. The default is clamped to the number of children, so an
        /// element that sets the mode but no index goes last.
        /// </summary>
        public int SiblingIndex { get; init; } = int.MaxValue;
        public SiblingIndexMode siblingIndexMode = SiblingIndexMode.Last;

        /// <summary>
        /// A resource name takes precedence over the template field and is looked up at each read.
        /// </summary>
        public Template? Template => templateResource == "" ? template : World.Current.Resources.Template(templateResource);
        public SiblingIndexMode SiblingMode => siblingIndexMode;
    }
}

/// <summary>Nothing in the game uses this class.</summary>
public sealed class ScriptableSceneCustomElementBundle(params SceneCustomElement[] elements) : Module
{
    /// <summary>
    /// Registered under the interface, so that the elements arrive in the sequence injected into
    /// SceneCustomizationContainer.
    /// </summary>
    protected override void Load(ContainerBuilder builder) => Array.ForEach(elements, element => builder.RegisterInstance<ISceneCustomElement>(element));
}
