namespace Quillfen.Engine;

/// <summary>A picture stretched between two objects that move: its upper end lies on the first, its lower end on the second.</summary>
public sealed class Rope(string picture) : Visual
{
    public SceneObject? From { get; set; }
    public SceneObject? To { get; set; }

    /// <summary>Known only in the world: the ends may belong anywhere.</summary>
    public override Box LocalBounds => default;

    public override Box Bounds => Picture.Bounds.Transform(Span);

    Picture Picture => World.Pictures.Find(picture);

    Matrix3x2 Span
    {
        get
        {
            if (From is not { IsAlive: true } || To is not { IsAlive: true })
                return default;
            var start = new Vector2(From.Position.X, From.Position.Y);
            var way = new Vector2(To.Position.X, To.Position.Y) - start;
            var length = way.Length();
            var bounds = Picture.Bounds;
            if (length == 0 || bounds.Height == 0)
                return default;
            var down = way / length;
            // Down the picture is along the way, its width stays as drawn.
            return Matrix3x2.CreateTranslation(-bounds.Centre.X, -bounds.Max.Y)
                * Matrix3x2.CreateScale(1, length / bounds.Height)
                * new Matrix3x2(-down.Y, down.X, -down.X, -down.Y, start.X, start.Y);
        }
    }

    internal override void Draw(Painter painter) => painter.Draw(Picture, Span, Colour);
}
