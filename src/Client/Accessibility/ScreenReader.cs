/*
 * Keeps one Current part and speaks its name and value. GoTo is where the reader moves: TakesKey
 * calls it for a keystroke, and Tick calls it to follow a focus set elsewhere or, through Begin,
 * to start reading. What is spoken passes through Say, which silences the speech before it.
 * Reinitialize must run before the switches are set, since it clears most of them.
 */
using System.Globalization;
using Vexo.Glocalization;

namespace Quillfen.Accessibility;

/// <summary>
/// Leads through the forms by keyboard: arrows and tab move a visible focus over texts and controls, and what it comes to is spoken.
/// Enter presses, as it always does.
/// </summary>
public sealed class ScreenReader(World world, IVoice voice, Lazy<LocaleManager>? locales = null, Lazy<LocalizationManager>? texts = null) : IInitializable, ITickable, IDisposable
{
    public const int SlowestRate = 1, UsualRate = 50, FastestRate = 100;

    const string EnabledKey = "ScreenReader.Enabled", SpeaksKey = "ScreenReader.Speaks", RateKey = "ScreenReader.Rate";

    static readonly Colour gold = Colour.FromHex("FFD02A"), ink = Colour.FromHex("3A2340");

    bool? chosenState;
    bool speaks, mustBegin;
    int? chosenRate;
    Modal? layer;
    string? spokenValue;
    AudioSource? mouth;
    CancellationTokenSource? speech;

    /// <summary>Nothing switches a stub on.</summary>
    public bool IsStub { get; set; }

    /// <summary>Whether it is enabled until somebody decides otherwise.</summary>
    public bool DefaultState { get; set; }

    /// <summary>Whether the next run begins with the switches of this one: who cannot see cannot find them.</summary>
    public bool SavesEnabledState { get; set; }

    /// <summary>
    /// The choice of this run wins, then the remembered one, then the default. With a default of
    /// true and a stored "False", the reader stays off.
    /// </summary>
    public bool IsEnabled => !IsStub && (chosenState ?? Remembered(EnabledKey) ?? DefaultState);

    /// <summary>Whether it is enabled and speaks.</summary>
    public bool IsActive => IsEnabled && IsReaderEnabled;

    /// <summary>Off: the focus moves in silence.</summary>
    public bool IsReaderEnabled
    {
        get => Remembered(SpeaksKey) ?? speaks;
        set
        {
            // While SavesEnabledState is false, Remember stores nothing. A default set before that
            // switch is turned on therefore leaves the stored choice intact, and the getter
            // prefers the stored one afterwards.
            speaks = value;
            Remember(SpeaksKey, value);
            if (!value)
                Hush();
        }
    }

    /// <summary>From <see cref="SlowestRate"/> to <see cref="FastestRate"/>.</summary>
    public int SpeechRate
    {
        // Clamped on reading, not on setting: a rate of 150 is stored as such and read as 100.
        get => Math.Clamp(chosenRate ?? (SavesEnabledState && int.TryParse(world.Preferences.Get(RateKey), out var saved) ? saved : UsualRate), SlowestRate, FastestRate);
        set
        {
            chosenRate = value;
            Remember(RateKey, value);
        }
    }

    /// <summary>The text or control that has the reader's focus.</summary>
    public Component? Current { get; private set; }

    /// <summary>
    /// Whole-number arithmetic: rate 1 gives 81, rate 50 gives 170 and rate 100 gives 260.
    /// </summary>
    int WordsPerMinute => 80 + SpeechRate * 9 / 5;

    public void Initialize() => world.Controls.FirstOnKey += TakesKey;

    public void Dispose()
    {
        world.Controls.FirstOnKey -= TakesKey;
        speech?.Cancel();
    }

    /// <summary>Forgets all that was set in this run.</summary>
    public void Reinitialize() => (chosenState, chosenRate, Current, SavesEnabledState, DefaultState) = (null, null, null, false, false);

    public void Enable(bool enable, bool readsAtOnce)
    {
        (chosenState, Current, mustBegin) = (enable, null, enable && readsAtOnce);
        Remember(EnabledKey, enable);
        Hush();
    }

    public void Tick()
    {
        if (!IsEnabled)
            return;
        // Dropped first, so that the steps below can find a new place when the old one is hidden
        // or gone.
        if (Current != null && !Readables.IsShown(Current))
            Current = null;
        if (world.Controls.Focused is { } focused && focused != Current && Readables.IsShown(focused))
            GoTo(focused);
        // Begins on request, or when a dialog has come to the top since the last tick. When the
        // last dialog closes, Top is null and nothing is read.
        if (Current == null && (mustBegin || world.Modals.Top != layer && world.Modals.Top != null))
            Begin();
        (layer, mustBegin) = (world.Modals.Top, false);
        // GoTo has already stored the value it spoke, so only a change is said: a slider moved
        // from 40 to 50 says "50 %".
        if (Current != null && ValueOf(Current) is { } value && value != spokenValue)
            Say(spokenValue = value);
        if (Current is not Control { FocusMark: not null })
            Mark();
    }

    /// <summary>Cuts short what is being said.</summary>
    public void Say(string text)
    {
        Hush();
        if (IsActive)
            Speak(text, (speech = new()).Token).Forget("the screen reader's voice");
    }

    bool TakesKey(Keystroke stroke)
    {
        if (IsEnabled && Current != null && ScrollArea.ScrollThrough(Current.Owner, stroke))
            return true;
        // Left and right stay with a focused slider or text field, which is why that case stands
        // before the general ones; up and down still move on.
        var step = stroke.Key switch
        {
            Key.Tab => stroke.WithShift ? -1 : 1,
            Key.Left or Key.Right when world.Controls.Focused is Slider or TextField => 0,
            Key.Down or Key.Right => 1,
            Key.Up or Key.Left => -1,
            _ => 0,
        };
        // The row is gathered last, so keys that move nothing do not search the scenes.
        if (!IsEnabled || step == 0 || Readables.All(world) is not { Count: > 0 } row)
            return false;
        var place = Current == null ? -1 : row.IndexOf(Current);
        // Wraps at both ends: in a row of 5, place 4 forward gives 10 % 5 = 0, and place 0
        // backward gives 4 % 5 = 4. Without a place, forward starts at the first part and backward
        // at the last.
        GoTo(place < 0 ? row[step > 0 ? 0 : ^1] : row[(place + step + row.Count) % row.Count]);
        return true;
    }

    /// <summary>A dialog that opens is read up to its first control.</summary>
    void Begin()
    {
        var row = Readables.All(world);
        // With a title, a text and a button, title and text are spoken together and the focus
        // rests on the text, so the next step reaches the button. If a control comes first, the
        // reader goes straight to it.
        var opening = row.TakeWhile(static part => part is not Control).ToList();
        if (row.Count > 0)
            GoTo(opening.LastOrDefault() ?? row[0], opening.SkipLast(1));
    }

    void GoTo(Component part, IEnumerable<Component>? before = null)
    {
        (Current, spokenValue) = (part, ValueOf(part));
        // A label passes null here. If the former control kept the focus, the next Tick would pull
        // the reader back to it.
        world.Controls.Focus(part as Control, byKey: true);
        ScrollArea.Reveal(part.Owner);
        // Spoken as one text, because a second Say would cut off the first. OfType drops a missing
        // value.
        Say(string.Join(". ", (before ?? []).Append(part).Select(Readables.Name).Append(spokenValue).OfType<string>()));
    }

    string? ValueOf(Component part) => Readables.Value(part, texts?.Value);

    void Mark()
    {
        if (((Current as Visual)?.Bounds ?? Current?.Get<Rect>()?.Bounds) is not { } bounds || world.Visuals.MainCamera is not { } camera)
            return;
        if (Current!.Owner.Inherited.Window is { } window)
            bounds = bounds.Meet(window);
        var unit = world.Screen.Height / Canvas.ScreenHeight;
        var (min, max) = (camera.WorldToScreen(new(bounds.Min, 0)) - new Vector2(0.12f * unit), camera.WorldToScreen(new(bounds.Max, 0)) + new Vector2(0.12f * unit));
        ReadOnlySpan<Vector2> frame = [min, new(max.X, min.Y), max, new(min.X, max.Y), min];
        // The wider dark line goes first, leaving an edge of 0.025 units on either side of the
        // gold one.
        world.Screen.Overlay.Line(frame, 0.11f * unit, ink);
        world.Screen.Overlay.Line(frame, 0.06f * unit, gold);
    }

    async Task Speak(string text, CancellationToken token)
    {
        if (await voice.Speak(text, locales?.Value.CurrentLocaleUI.CultureName ?? "en-US", WordsPerMinute, token).Within(token) is not { } clip)
            return;
        if (mouth == null)
            world.Scenes.Lasting.Add(new("Screen reader") { (mouth = new()) });
        mouth.Clip = clip;
        mouth.Play();
    }

    void Hush()
    {
        speech?.Cancel();
        // The clip is unloaded and then cleared, so the next call does not unload it again.
        mouth?.Clip?.Unload();
        mouth?.Clip = null;
    }

    /// <summary>
    /// Null when saving is off or the stored text is no truth value, so that callers fall back to
    /// their own.
    /// </summary>
    bool? Remembered(string key) => SavesEnabledState && bool.TryParse(world.Preferences.Get(key), out var value) ? value : null;

    void Remember(string key, IConvertible value)
    {
        if (SavesEnabledState)
            world.Preferences.Set(key, value.ToString(CultureInfo.InvariantCulture));
    }
}
