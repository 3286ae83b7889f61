namespace Quillfen.Engine;

/// <summary>Which key a code of SDL means. A letter is the key that types it, wherever it lies.</summary>
static class Keys
{
    // Keys that type nothing have their place on the keyboard as their code.
    const int Place = 1 << 30;

    static readonly Dictionary<int, Key> others = new()
    {
        [8] = Key.Backspace,
        [9] = Key.Tab,
        [13] = Key.Enter,
        [27] = Key.Escape,
        [32] = Key.Space,
        [127] = Key.Delete,
        [Place + 74] = Key.Home,
        [Place + 75] = Key.PageUp,
        [Place + 77] = Key.End,
        [Place + 78] = Key.PageDown,
        [Place + 79] = Key.Right,
        [Place + 80] = Key.Left,
        [Place + 81] = Key.Down,
        [Place + 82] = Key.Up,
        [Place + 88] = Key.Enter,
        [Place + 224] = Key.LeftControl,
        [Place + 225] = Key.LeftShift,
        [Place + 226] = Key.LeftAlt,
        [Place + 228] = Key.RightControl,
        [Place + 229] = Key.RightShift,
        [Place + 230] = Key.RightAlt,
    };

    /// <param name="hasCommand">On a Mac the Command key does what Control does elsewhere.</param>
    public static Key Of(int code, bool hasCommand) => code switch
    {
        Place + 227 or Place + 231 when hasCommand => Key.LeftControl,
        >= 'a' and <= 'z' => Key.A + (code - 'a'),
        >= '0' and <= '9' => Key.Digit0 + (code - '0'),
        >= Place + 58 and <= Place + 69 => Key.F1 + (code - Place - 58),
        _ => others.GetValueOrDefault(code),
    };
}
