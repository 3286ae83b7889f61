namespace Quillfen.Engine;

/// <summary>Works the forms of a headless game as a user would, with the real pointer and keys. What a user could not do fails.</summary>
public static class FormHands
{
    /// <summary>A label that had to shrink below this is no longer good to read.</summary>
    const float Readable = 0.6f;

    /// <summary>The control in reach that shows this text or whose object has this name.</summary>
    public static T Find<T>(this HeadlessGame game, string textOrName) where T : Control
    {
        var named = game.All<T>().FindAll(control => control.Caption == textOrName || control.Owner.Name == textOrName);
        return named.Find(game.World.Controls.IsInReach) ?? throw new InvalidOperationException(named.Count > 0
            ? $"\"{textOrName}\" is switched off or covered: {named[0]}."
            : $"There is no \"{textOrName}\", only {string.Join(", ", game.All<T>().Take(40).Select(static control => $"\"{control.Caption}\""))}.");
    }

    public static void Click(this HeadlessGame game, string textOrName) => game.Click(game.Find<Control>(textOrName));

    /// <summary>Scrolls to it first, if need be.</summary>
    public static void Click(this HeadlessGame game, Control control)
    {
        game.World.SettleForms();
        ScrollArea.Reveal(control.Owner);
        if (!game.World.Controls.IsInReach(control))
            throw new InvalidOperationException($"{control} is hidden, switched off or covered.");
        game.Tap(control.Owner);
    }

    public static void TypeInto(this HeadlessGame game, string placeholderOrName, string text) => game.TypeInto(game.Find<TextField>(placeholderOrName), text);

    /// <summary>In place of what the field holds. It keeps the focus, so that Enter may follow.</summary>
    public static void TypeInto(this HeadlessGame game, TextField field, string text)
    {
        game.Click(field);
        game.World.Input.Press(Key.LeftControl);
        game.Strike(Key.A);
        game.World.Input.Release(Key.LeftControl);
        if (text == "")
            game.Strike(Key.Backspace);
        else
            game.Type(text);
    }

    /// <summary>Into whatever has the focus.</summary>
    public static void Type(this HeadlessGame game, string text)
    {
        game.World.Input.Type(text);
        game.Step();
    }

    public static void Choose(this HeadlessGame game, Dropdown dropdown, string option)
    {
        game.Click(dropdown);
        game.Click(game.Find<Button>(option));
    }

    /// <summary>The texts that are shown and have not faded away, in the order of the tree.</summary>
    public static List<string> Texts(this HeadlessGame game) => [.. game.All<TextMesh>().Where(IsShown).Select(static text => text.PlainText)];

    /// <summary>What sticks out of the rectangle around it, and what has become too small to read. Empty for a screen that fits.</summary>
    public static List<string> Misfits(this HeadlessGame game) =>
    [
        .. game.All<Rect>().Where(SticksOut).Select(static rect => $"{rect.Owner} sticks out"),
        .. game.All<Label>().Where(static label => IsShown(label) && label.FittedSize < Readable * label.CharacterSize).Select(static label => $"\"{label.Text}\" is too small"),
    ];

    static bool IsShown(TextMesh text) => text is { Enabled: true, Text: not "", Owner.Inherited.Alpha: > 0 };

    static bool SticksOut(Rect rect)
    {
        if (rect is { Floats: true } or { Above: null or Viewport } || rect.Pivot != null)
            return false;
        var reach = Vector2.Abs(rect.Owner.LocalPosition.AsVector2() - rect.Offset) + (rect.Size - rect.Above.Size) / 2;
        return Math.Max(reach.X, reach.Y) > 0.01f;
    }

    static List<T> All<T>(this HeadlessGame game) where T : class
    {
        game.World.SettleForms();
        return [.. game.World.Scenes.InOrder.SelectMany(static scene => scene.Roots).SelectMany(static root => root.GetAllBelow<T>())];
    }
}
