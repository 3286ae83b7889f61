/*
 * Fits the margins of its owner's Rect to the screen's safe area. OnStarted runs UpdateSafeArea;
 * nothing here watches the screen, so a later change of it needs another call. The setters and
 * getters convert between hundredths and the Rect's own units, and UpdateSafeArea writes its
 * result through those setters.
 */
namespace Zumlo.Family;

/// <summary>
/// Keeps its rectangle clear of a device's notches and round corners. All its numbers are hundredths of a unit.
/// Nothing in the game uses this class.
/// </summary>
public sealed class UISafeArea : Component
{
    const float PerUnit = 100;

    /// <summary>The least margins.</summary>
    public int Left, Top, Right, Bottom;

    Rect Rect => Get<Rect>() ?? throw new InvalidOperationException($"{Owner} has no {nameof(Rect)} to fit.");

    protected override void OnStarted() => UpdateSafeArea();

    public void UpdateSafeArea()
    {
        var screen = World.Screen;
        var (area, pixels) = (screen.SafeArea, new Vector2(screen.Width, screen.Height));
        var root = Vector2.Round(PerUnit * Canvas.ScreenHeight * new Vector2(screen.Shape, 1));
        var (origin, size) = (Vector2.Truncate(area.Min / pixels * root), Vector2.Truncate((area.Max - area.Min) / pixels * root));
        // On each axis, the smaller of the safe size and what the least margins leave. With a root
        // 1000 wide, Left and Right 20 and a safe area from 50 to 950, this is 900: the left
        // margin becomes 50, and the right one 1000 - 900 - 50 = 50.
        var usable = Vector2.Min(size, root - new Vector2(Left + Right, Top + Bottom));
        SetLeft(Math.Max(origin.X, Left));
        SetBottom(Math.Max(origin.Y, Bottom));
        SetRight(root.X - usable.X - Math.Max(origin.X, Left));
        SetTop(root.Y - usable.Y - Math.Max(origin.Y, Bottom));
    }

    public void SetLeft(float inset) => Rect.Margin = Rect.Margin with { Left = inset / PerUnit };
    public void SetTop(float inset) => Rect.Margin = Rect.Margin with { Top = inset / PerUnit };
    public void SetRight(float inset) => Rect.Margin = Rect.Margin with { Right = inset / PerUnit };
    public void SetBottom(float inset) => Rect.Margin = Rect.Margin with { Bottom = inset / PerUnit };

    public float GetLeft() => PerUnit * Rect.Margin.Left;
    public float GetTop() => PerUnit * Rect.Margin.Top;
    public float GetRight() => PerUnit * Rect.Margin.Right;
    public float GetBottom() => PerUnit * Rect.Margin.Bottom;
}
