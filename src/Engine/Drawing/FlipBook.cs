namespace Quillfen.Engine;

/// <summary>Shows the pictures of a flip-book one after another, from the first one on whenever it appears.</summary>
/// <param name="picture">Resource path of the flip-book.</param>
/// <param name="seconds">Time for all of its pictures.</param>
public sealed class FlipBook(string picture, float seconds) : Sprite(picture)
{
    double time;

    /// <summary>One that does not loop stays at its last picture.</summary>
    public bool Loops { get; init; } = true;

    private protected override void OnEntered()
    {
        base.OnEntered();
        (time, Frame) = (0, 0);
    }

    private protected override void OnMotion()
    {
        time += Clock.Delta;
        var turned = (int)(time / seconds * Frames.Count);
        Frame = Loops ? turned % Frames.Count : Math.Min(turned, Frames.Count - 1);
    }
}
