namespace Quillfen.Engine;

/// <summary>
/// The open part of a drop-down, on a hidden child of its object that lies before the rest of the form.
/// It hangs below the drop-down as far as the screen has room; wheel, keys and a pulling finger scroll a long one.
/// </summary>
/// <param name="sheet">The ground of the list; it gets the height that the rows need.</param>
/// <param name="mark">Lies behind the row that a click or Enter would choose.</param>
/// <param name="makeRow">An object with a text mesh.</param>
public sealed class DropdownList(StretchedSprite sheet, SceneObject mark, Func<SceneObject> makeRow) : Component
{
    const float AnyScreen = 1000;

    readonly List<TextMesh> rows = [];
    IReadOnlyList<string> options = [];
    int first, firstWhenGrabbed;
    float grabbedAt;
    Vector2 mouse;

    public float RowHeight { get; init; } = 0.8f;
    public int MostRows { get; init; } = 7;

    /// <summary>Between the rows and the edge of the sheet.</summary>
    public float Margin { get; init; }

    /// <summary>From the middle of the drop-down to the upper edge of the sheet.</summary>
    public float Drop { get; init; }

    /// <summary>Moves along the rows of a list that has more to show, and is hidden otherwise.</summary>
    public SceneObject? Thumb { get; init; }

    internal bool IsOpen { get; private set; }
    internal int Marked { get; private set; }

    /// <summary>Whether this press has scrolled the list, and so is no choice.</summary>
    internal bool WasPulled { get; private set; }

    int RowCount => Math.Min(options.Count, MostRows);

    // A click beside the list closes it, and must reach nothing else.
    protected override void OnCreated() => Owner.Add(new BoxCollider(AnyScreen, AnyScreen));

    protected override void OnFrame()
    {
        var input = World.Input;
        if (input.Wheel != 0)
            ScrollTo(first - Math.Sign(input.Wheel));
        if ((input.MousePosition != mouse || input.Wheel != 0) && OptionAt(Owner.GetAbove<Control>()!.ToLocal(input.MousePosition)) is { } option)
            Mark(option);
        mouse = input.MousePosition;
    }

    internal void Open(IReadOnlyList<string> all, int chosen)
    {
        if (all.Count == 0)
            return;
        (options, mouse) = (all, World.Input.MousePosition);
        var height = RowCount * RowHeight + 2 * Margin;
        var screenFoot = Owner.Parent!.ToLocal(new(Camera.Main.View.Min, 0)).Y;
        sheet.Size = sheet.Size with { Y = height };
        Owner.LocalPosition = Owner.LocalPosition with { Y = Math.Max(-Drop - height, screenFoot) + height / 2 };
        while (rows.Count < RowCount)
        {
            var row = makeRow();
            Owner.Add(row);
            rows.Add(row.Get<TextMesh>()!);
        }
        Owner.Active = IsOpen = true;
        Mark(chosen);
    }

    internal void Close()
    {
        if (IsOpen)
            Owner.Active = IsOpen = false;
    }

    internal void Mark(int option)
    {
        Marked = Math.Clamp(option, 0, options.Count - 1);
        ScrollTo(Math.Clamp(first, Marked - RowCount + 1, Marked));
    }

    // Points are in the space of the drop-down.
    internal int? OptionAt(Vector2 point)
    {
        var place = point - Owner.LocalPosition.AsVector2();
        var row = (int)MathF.Floor(RowCount / 2f - place.Y / RowHeight);
        return MathF.Abs(place.X) <= sheet.Size.X / 2 && row >= 0 && row < RowCount ? first + row : null;
    }

    internal void Grab(Vector2 point)
    {
        (grabbedAt, firstWhenGrabbed, WasPulled) = (point.Y, first, false);
        if (IsOpen && OptionAt(point) is { } option)
            Mark(option);
    }

    internal void Pull(Vector2 point)
    {
        if (!IsOpen || options.Count == RowCount)
            return;
        var pulled = (int)MathF.Round((point.Y - grabbedAt) / RowHeight);
        WasPulled |= pulled != 0;
        ScrollTo(firstWhenGrabbed + pulled);
    }

    void ScrollTo(int option)
    {
        var hidden = options.Count - RowCount;
        first = Math.Clamp(option, 0, hidden);
        for (var i = 0; i < rows.Count; i++)
        {
            rows[i].Text = i < RowCount ? options[first + i] : "";
            PutOnRow(rows[i].Owner, i, shown: true);
        }
        PutOnRow(mark, Marked - first, shown: Marked >= first && Marked < first + RowCount);
        if (Thumb != null)
            PutOnRow(Thumb, (RowCount - 1f) * first / Math.Max(1, hidden), shown: hidden > 0);
    }

    void PutOnRow(SceneObject thing, float row, bool shown)
    {
        thing.LocalPosition = thing.LocalPosition with { Y = ((RowCount - 1) / 2f - row) * RowHeight };
        thing.Active = shown;
    }
}
