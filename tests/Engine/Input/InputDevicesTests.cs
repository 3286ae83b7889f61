using System.Buffers.Binary;
using System.Runtime.InteropServices;
using Microsoft.Xna.Framework;
using Vector2 = System.Numerics.Vector2;

namespace Quillfen.Engine.Tests;

/// <summary>Real events of SDL, pushed in where a device would report them.</summary>
public sealed unsafe class InputDevicesTests : IDisposable
{
    const uint KeyDown = 0x300, KeyUp = 0x301, FingerDown = 0x700, FingerUp = 0x701, FingerMove = 0x702, MouseMove = 0x400, MouseDown = 0x401, MouseUp = 0x402;

    // Bars of 100 pixels left and right.
    static readonly Rectangle window = new(0, 0, 1000, 600), picture = new(100, 0, 800, 600);

    readonly InputDevices devices = new();
    readonly Input input = new(new Screen());

    public void Dispose() => devices.Dispose();

    [Fact]
    public void Two_fingers_are_followed_in_pixels_of_the_picture()
    {
        Finger(FingerDown, id: 7, x: 0.1f, y: 0.25f);
        Finger(FingerDown, id: 8, x: 0.5f, y: 0.5f);
        Frame();
        Assert.Equal([new(7, TouchPhase.Began, new(0, 450)), new(8, TouchPhase.Began, new(400, 300))], input.Touches);

        input.EndFrame();
        Finger(FingerMove, id: 8, x: 0.6f, y: 0.5f);
        Finger(FingerUp, id: 7, x: 0.1f, y: 0.25f);
        Frame();
        Assert.Equal([new(7, TouchPhase.Ended, new(0, 450)), new(8, TouchPhase.Moved, new(500, 300))], input.Touches);

        input.EndFrame();
        Finger(FingerMove, id: 8, x: 0.6001f, y: 0.5f); // trembles, or presses harder
        Frame();
        Assert.Equal([new(8, TouchPhase.Stationary, new(500, 300))], input.Touches);
    }

    [Fact]
    public void A_text_that_is_composed_comes_before_the_final_one()
    {
        const uint composing = 0x302, composingLong = 0x305, text = 0x303;
        Push(composing, static happened => "さ"u8.CopyTo(happened.AsSpan(12)));
        var bytes = ((delegate* unmanaged[Cdecl]<nuint, nuint, nint>)NativeLibrary.GetExport(Sdl.Library, "SDL_calloc"))(16, 1);
        "さくら"u8.CopyTo(new((void*)bytes, 16));
        Push(composingLong, happened => BinaryPrimitives.WriteInt64LittleEndian(happened.AsSpan(16), bytes));
        Push(text, static happened => "桜"u8.CopyTo(happened.AsSpan(12)));
        Frame();

        Assert.Equal([("さ", true), ("さくら", true), ("桜", false)], input.Keystrokes.Select(static stroke => (stroke.Text, stroke.IsComposing)));
    }

    [Fact]
    public void A_press_and_a_release_are_seen_where_they_happened_however_fast_the_mouse_goes_on()
    {
        Mouse(MouseDown, x: 200, y: 300);
        Mouse(MouseMove, x: 300, y: 300);
        Mouse(MouseUp, x: 300, y: 300);
        Mouse(MouseMove, x: 700, y: 300);

        var seen = new List<(bool Held, float X)>();
        for (var i = 0; i < 3; i++)
        {
            Frame();
            seen.Add((input.MouseHeld, input.MousePosition.X));
            input.EndFrame();
        }

        Assert.Equal([(true, 100), (false, 200), (false, 600)], seen);
    }

    [Fact]
    public void A_finger_is_seen_where_it_came_down_however_fast_it_goes_on()
    {
        Finger(FingerDown, id: 1, x: 0.2f, y: 0.5f);
        Finger(FingerMove, id: 1, x: 0.7f, y: 0.5f);

        Frame();
        Assert.Equal([new(1, TouchPhase.Began, new(100, 300))], input.Touches);
        input.EndFrame();
        Frame();
        Assert.Equal([new(1, TouchPhase.Moved, new(600, 300))], input.Touches);
    }

    [Fact]
    public void Taps_within_one_frame_begin_in_one_frame_and_end_in_the_next()
    {
        Finger(FingerDown, id: 1, x: 0.5f, y: 0.5f);
        Finger(FingerMove, id: 1, x: 0.51f, y: 0.5f);
        Finger(FingerUp, id: 1, x: 0.51f, y: 0.5f);
        Mouse(MouseDown, x: 500, y: 300);
        Mouse(MouseUp, x: 500, y: 300);
        Mouse(MouseDown, x: 500, y: 300);

        var phases = new List<TouchPhase>();
        var mouse = "";
        for (var i = 0; i < 5; i++)
        {
            Frame();
            foreach (var touch in input.Touches)
                phases.Add(touch.Phase);
            mouse += input.MousePressed ? "v" : input.MouseReleased ? "^" : "-";
            input.EndFrame();
        }

        Assert.Equal([TouchPhase.Began, TouchPhase.Ended], phases);
        Assert.Equal("--v^v", mouse);
    }

    [Fact]
    public void What_begins_in_the_bars_or_is_a_finger_playing_the_mouse_does_not_count()
    {
        Finger(FingerDown, id: 1, x: 0.05f, y: 0.5f);
        Mouse(MouseDown, x: 950, y: 300);
        Mouse(MouseDown, x: 500, y: 300, device: uint.MaxValue);
        Frame();

        Assert.Empty(input.Touches);
        Assert.False(input.MouseHeld);
    }

    [Theory]
    [InlineData('a', Key.A)]
    [InlineData('9', Key.Digit9)]
    [InlineData(27, Key.Escape)]
    [InlineData(1 << 30 | 69, Key.F12)]
    [InlineData(1 << 30 | 80, Key.Left)]
    public void A_key_is_held_until_it_is_let_go(int code, Key key)
    {
        Strike(KeyDown, code);
        Frame();
        Assert.True(input.WasPressed(key) && input.IsHeld(key));

        input.EndFrame();
        Strike(KeyUp, code);
        Frame();
        Assert.True(input.WasReleased(key) && !input.IsHeld(key));
    }

    [Theory]
    [InlineData(227, true, Key.LeftControl)]
    [InlineData(231, true, Key.LeftControl)]
    [InlineData(227, false, Key.None)]
    public void A_Mac_copies_and_pastes_with_its_Command_key(int place, bool isMac, Key key) => Assert.Equal(key, Keys.Of(1 << 30 | place, isMac));

    [Fact]
    public void All_is_saved_before_Windows_hears_that_its_session_may_end()
    {
        const uint systemMessage = 0x201, question = 0x11, end = 0x16;
        using var game = new HeadlessGame();
        using var sessionEnd = new SessionEnd(game.World.Close);

        Tell(question, 1);
        Tell(end, 0);
        Assert.False(game.World.Application.HasQuit);
        Tell(end, 1);
        Assert.True(game.World.Application.HasQuit);

        static void Tell(uint kind, long parameter)
        {
            var message = new byte[256];
            BinaryPrimitives.WriteUInt32LittleEndian(message.AsSpan(16), kind);
            BinaryPrimitives.WriteInt64LittleEndian(message.AsSpan(24), parameter);
            fixed (byte* first = message)
            {
                var place = (long)first;
                Push(systemMessage, happened => BinaryPrimitives.WriteInt64LittleEndian(happened.AsSpan(8), place));
            }
        }
    }

    void Frame() => devices.ReportTo(input, window, picture);

    static void Strike(uint type, int code) => Push(type, happened => BinaryPrimitives.WriteInt32LittleEndian(happened.AsSpan(20), code));

    static void Finger(uint type, long id, float x, float y) => Push(type, happened =>
    {
        BinaryPrimitives.WriteInt64LittleEndian(happened.AsSpan(16), id);
        BinaryPrimitives.WriteSingleLittleEndian(happened.AsSpan(24), x);
        BinaryPrimitives.WriteSingleLittleEndian(happened.AsSpan(28), y);
    });

    static void Mouse(uint type, int x, int y, uint device = 0) => Push(type, happened =>
    {
        BinaryPrimitives.WriteUInt32LittleEndian(happened.AsSpan(12), device);
        happened[16] = 1;
        BinaryPrimitives.WriteInt32LittleEndian(happened.AsSpan(20), x);
        BinaryPrimitives.WriteInt32LittleEndian(happened.AsSpan(24), y);
    });

    static void Push(uint type, Action<byte[]> fill)
    {
        var happened = new byte[56];
        BinaryPrimitives.WriteUInt32LittleEndian(happened, type);
        fill(happened);
        fixed (byte* first = happened)
            _ = ((delegate* unmanaged[Cdecl]<byte*, int>)NativeLibrary.GetExport(Sdl.Library, "SDL_PushEvent"))(first);
    }
}
