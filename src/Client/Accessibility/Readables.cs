using System.Globalization;
using Vexo.Glocalization;

namespace Quillfen.Accessibility;

/// <summary>Words for the screen reader, in place of those that it would find on this object.</summary>
public sealed class AccessibleLabel : Component
{
    public string Text { get; set; } = "";
}

/// <summary>What the screen reader can stop at, and what it says there: every control, and every label that is no part of one.</summary>
static class Readables
{
    /// <summary>In the order of the trees, which is that of reading.</summary>
    public static List<Component> All(World world) => world.Scenes.FindAll<Component>().FindAll(static part => part switch
    {
        Control control => IsStop(control) && IsShown(control) && control.World.Controls.IsInReach(control),
        Label { Text: not "" } label => IsShown(label) && !IsStop(label.Owner.GetAbove<Control>()),
        _ => false,
    });

    public static bool IsShown(Component part) => part is { IsAlive: true, Enabled: true } && part.World.Controls.IsOpen(part.Owner) && IsInActiveGroups(part.Owner);

    public static string Name(Component part) =>
        part.Get<AccessibleLabel>()?.Text
        ?? (part as TextMesh ?? part.Owner.GetAllBelow<TextMesh>().Find(static text => text.Text != "") ?? Neighbour(part.Owner))?.PlainText
        ?? part.Owner.Name;

    /// <summary>What a control holds besides its name; null if nothing.</summary>
    public static string? Value(Component part, LocalizationManager? texts) => part switch
    {
        Toggle toggle => texts?.Get<string>(toggle.IsOn ? "Quillfen.Yes" : "Quillfen.No") ?? (toggle.IsOn ? "Yes" : "No"),
        TextField { Text: not "" } field => field.Text,
        Slider slider => MathF.Round(100 * (slider.Value - slider.Min) / (slider.Max - slider.Min)).ToString(CultureInfo.InvariantCulture) + " %",
        _ => null,
    };

    static bool IsStop(Control? control) => control is { TakesFocus: true } and not ScrollArea;

    static bool IsInActiveGroups(SceneObject? thing) => thing == null || thing.Get<AccessibleGroupRoot>() is not { IsActive: false } && IsInActiveGroups(thing.Parent);

    /// <summary>A switch has no words, but the line in which it is the only control has.</summary>
    static TextMesh? Neighbour(SceneObject thing) =>
        thing.Parent is { } line && line.GetAllBelow<Control>().Count == 1 ? line.GetBelow<Label>() ?? Neighbour(line) : null;
}
