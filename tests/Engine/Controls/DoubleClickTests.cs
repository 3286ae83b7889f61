using System.Globalization;
using static Quillfen.Engine.Layouts;

namespace Quillfen.Engine.Tests;

/// <summary>A form, a dialog over it, and at the left a place of the game that opens the dialog too.</summary>
public sealed class DoubleClickTests : IDisposable
{
    readonly HeadlessGame game = new();
    readonly List<string> told = [];
    readonly SceneObject dialog;

    public DoubleClickTests()
    {
        game.Add(new("Camera", z: -20) { new Camera() });
        dialog = game.Add(FullScreen(Thing("answer", -1, Close), Thing("close", -3, Close)).With(new Modal()).Hidden());
        game.Add(FullScreen(Thing("open", -1, Open), Thing("more", 1), Thing("less", 2)));
        game.Add(new("Apple") { new Apple(() => Tell("apple", Open)) });
        game.Step();
    }

    public void Dispose() => game.Dispose();

    void Open() => dialog.Active = true;
    void Close() => dialog.Active = false;

    void Tell(string name, Action? click)
    {
        told.Add(name);
        click?.Invoke();
    }

    SceneObject Thing(string name, float x, Action? click = null) => Stack().Named(name).With(new Hitbox(), new Button(() => Tell(name, click))).Sized(1, 1).At(x, 0);

    [Theory]
    [InlineData("-1 -1", "open")]
    [InlineData("-1 -1 -1", "open")]
    [InlineData("-1 pause -1", "open answer")]
    [InlineData("-1 pause -1 -1", "open answer")]
    [InlineData("-1 1", "open")]
    [InlineData("1 1 1", "more more more")]
    [InlineData("1.45 1.55", "more less")]
    [InlineData("-3 -3", "apple")]
    [InlineData("-3 pause -3 -3", "apple close")]
    [InlineData("-3 pause -3 -3 pause -3", "apple close apple")]
    public void A_second_click_at_the_same_place_counts_only_if_it_meets_the_same(string clicks, string counted)
    {
        foreach (var click in clicks.Split(' '))
            if (click == "pause")
                game.Run(0.5);
            else
            {
                game.Tap(new Vector3(float.Parse(click, CultureInfo.InvariantCulture), 0, 0));
                game.Run(0.1);
            }
        Assert.Equal(counted, string.Join(' ', told));
    }

    /// <summary>Reads the pointer as the game does.</summary>
    sealed class Apple(Action pick) : Component
    {
        protected override void OnFrame()
        {
            if (World.Input.Primary is { Pressed: true } pointer && Camera.Main.ScreenToWorld(pointer.Position).X < -2.5f)
                pick();
        }
    }
}
