using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;
using Microsoft.Xna.Framework;
using static Quillfen.Engine.Sdl;
using Vector2 = System.Numerics.Vector2;

namespace Quillfen.Engine;

/// <summary>
/// Listens to fingers, mouse and keyboard and reports them to the game. It reads the events of SDL, the library
/// below the window, because MonoGame's desktop build knows no fingers and loses a click that is over within a frame.
/// </summary>
sealed unsafe class InputDevices : IDisposable
{
    static readonly Queue<(Event Event, string Text)> waiting = new();
    Vector2 caretPlace;

    public InputDevices()
    {
        // What the environment says goes before these hints.
        // Else a composed text comes in pieces of ten characters, and on Windows the choices of the input method stay unseen.
        _ = SDL_SetHint("SDL_IME_SUPPORT_EXTENDED_TEXT", "1");
        _ = SDL_SetHint("SDL_IME_SHOW_UI", "1");
        // Else a screen that cannot be reached leaves the game running unseen.
        if (OperatingSystem.IsLinux())
            _ = SDL_SetHint("SDL_VIDEODRIVER", "x11,wayland");
        SDL_AddEventWatch(&Keep, 0);
    }

    public void Dispose()
    {
        SDL_DelEventWatch(&Keep, 0);
        waiting.Clear();
    }

    /// <summary>Drops what happened while nobody played.</summary>
    public void Skip() => waiting.Clear();

    /// <summary>Reports what happened since the last frame. The picture may be smaller than the window.</summary>
    public void ReportTo(Input input, Rectangle window, Rectangle picture)
    {
        if (input.MustEndComposing)
        {
            SDL_StopTextInput();
            SDL_StartTextInput();
            input.MustEndComposing = false;
        }
        if (caretPlace != input.CaretPlace)
            TellCaret(picture, caretPlace = input.CaretPlace);
        bool? isPressing = null;
        while (waiting.TryPeek(out var first))
        {
            var next = first.Event;
            bool? presses = next.Type switch
            {
                EventType.MouseDown or EventType.FingerDown => true,
                EventType.MouseUp or EventType.FingerUp => false,
                _ => null,
            };
            // Taps may be over within one frame; the game sees each begin in one frame and end in the next.
            if (isPressing is { } before && presses == !before)
                return;
            // And it sees each where it happened: a pen that has been lifted draws no line to where it goes next.
            if (isPressing != null && next is { Type: EventType.FingerMove } or { Type: EventType.MouseMove, Mouse: not Event.MouseOfFingers })
                return;
            isPressing ??= presses;
            waiting.Dequeue();
            switch (next.Type)
            {
                case EventType.KeyDown: input.Press(Keys.Of(next.KeyCode, OperatingSystem.IsMacOS())); break;
                case EventType.KeyUp: input.Release(Keys.Of(next.KeyCode, OperatingSystem.IsMacOS())); break;
                case EventType.Text: input.Type(first.Text); break;
                case EventType.Composing or EventType.ComposingLong: input.Compose(first.Text); break;
                case EventType.Wheel: input.TurnWheel(next.WheelY); break;
                case EventType.FingerDown or EventType.FingerUp or EventType.FingerMove:
                    // In whole pixels: no finger is still, and one that trembles shall not drag.
                    ReportFinger(input, picture, next, Vector2.Round(new(next.FingerX * window.Width, next.FingerY * window.Height)));
                    break;
                // SDL also makes mouse events of each finger; these must not count twice.
                case EventType.MouseDown or EventType.MouseUp or EventType.MouseMove when next.Mouse != Event.MouseOfFingers:
                    ReportMouse(input, picture, next, new(next.MouseX, next.MouseY));
                    break;
            }
        }
    }

    static void ReportFinger(Input input, Rectangle picture, in Event happened, Vector2 place)
    {
        var phase = happened.Type switch
        {
            EventType.FingerDown => TouchPhase.Began,
            EventType.FingerUp => TouchPhase.Ended,
            _ => TouchPhase.Moved,
        };
        if (phase != TouchPhase.Began || picture.Contains(place.X, place.Y))
            input.ReportTouch((int)happened.Finger, phase, InPicture(picture, place));
    }

    static void ReportMouse(Input input, Rectangle picture, in Event happened, Vector2 place)
    {
        input.MoveMouse(InPicture(picture, place));
        if (happened.Type == EventType.MouseMove || happened.Button != Event.LeftButton)
            return;
        if (happened.Type == EventType.MouseUp)
            input.ReleaseMouse();
        else if (picture.Contains(place.X, place.Y))
            input.PressMouse();
    }

    static Vector2 InPicture(Rectangle picture, Vector2 place) => new(place.X - picture.Left, picture.Bottom - place.Y);

    static void TellCaret(Rectangle picture, Vector2 caret)
    {
        var line = picture.Height / 20;
        var place = new Rectangle(picture.Left + (int)caret.X, picture.Bottom - (int)caret.Y - line / 2, 1, line);
        SDL_SetTextInputRect(&place);
    }

    [UnmanagedCallersOnly(CallConvs = [typeof(CallConvCdecl)])]
    static int Keep(nint _, nint told)
    {
        var happened = (Event*)told;
        var text = happened->Type switch
        {
            EventType.Text or EventType.Composing => (nint)happened->Text,
            EventType.ComposingLong => happened->LongText,
            _ => 0,
        };
        if (Enum.IsDefined(happened->Type))
            waiting.Enqueue((*happened, Marshal.PtrToStringUTF8(text) ?? ""));
        if (happened->Type == EventType.ComposingLong)
            SDL_free(text);
        return 1;
    }

    enum EventType : uint
    {
        KeyDown = 0x300, KeyUp = 0x301, Composing = 0x302, Text = 0x303, ComposingLong = 0x305,
        MouseMove = 0x400, MouseDown = 0x401, MouseUp = 0x402, Wheel = 0x403,
        FingerDown = 0x700, FingerUp = 0x701, FingerMove = 0x702,
    }

    /// <summary>The kinds of SDL_Event that matter here, one over the other as SDL lays them out.</summary>
    [StructLayout(LayoutKind.Explicit, Size = 56)]
    struct Event
    {
        public const uint MouseOfFingers = uint.MaxValue;
        public const byte LeftButton = 1;

        [FieldOffset(0)] public EventType Type;
        [FieldOffset(20)] public int KeyCode;
        [FieldOffset(12)] public fixed byte Text[32];
        [FieldOffset(16)] public nint LongText;
        [FieldOffset(12)] public uint Mouse;
        [FieldOffset(16)] public byte Button;
        [FieldOffset(20)] public int MouseX;
        [FieldOffset(24)] public int MouseY;
        [FieldOffset(32)] public float WheelY;
        [FieldOffset(16)] public long Finger;
        [FieldOffset(24)] public float FingerX;
        [FieldOffset(28)] public float FingerY;
    }
}
