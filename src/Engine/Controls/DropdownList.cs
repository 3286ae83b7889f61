using static Quillfen.Engine.Layouts;

namespace Quillfen.Engine;

/// <summary>The open part of a drop-down: a modal layer with a sheet that hangs below it as far as the screen has room.</summary>
public sealed class DropdownList : Control
{
    readonly ScrollArea area = new();
    readonly SceneObject rows = Column().Gap(0), window, sheet;
    readonly Func<Button, string, SceneObject> makeRow;
    Vector2 mouse;

    /// <param name="makeSheet">Puts a ground, and perhaps a scroll bar, around the window with the rows.</param>
    /// <param name="makeRow">The look of one option; the one that a click or Enter would choose has the focus.</param>
    public DropdownList(Func<ScrollArea, SceneObject, SceneObject> makeSheet, Func<Button, string, SceneObject> makeRow)
    {
        this.makeRow = makeRow;
        window = Scroll(area, rows);
        sheet = makeSheet(area, window).With(new Hitbox()).Pin(0.5f, 0.5f);
        var modal = new Modal();
        modal.Escaped.Subscribe(_ => Close());
        FullScreen(sheet).Named("List").With(this, modal, new Hitbox()).Hidden();
    }

    public int MostRows { get; init; } = 7;

    public override bool TakesFocus => false;

    internal void Open(Dropdown dropdown)
    {
        foreach (var row in rows.Children.ToList())
            row.DestroyNow();
        var buttons = dropdown.Options.Select((_, place) => new Option(() => Choose(dropdown, place))).ToList();
        rows.Add(buttons.Zip(dropdown.Options, makeRow));
        Owner.Active = true;
        World.SettleForms();
        Hang(dropdown.Get<Rect>()!);
        mouse = World.Input.Unblocked.Position;
        World.Controls.Focus(buttons[dropdown.Value], World.Controls.FocusCameByKey);
        ScrollArea.Reveal(buttons[dropdown.Value].Owner);
    }

    internal void Close() => Owner.Active = false;

    // A click beside the sheet closes the list, and reaches nothing else.
    protected override void OnClick(Vector2 point) => Close();

    protected override void OnFrame()
    {
        var pointer = World.Input.Unblocked;
        if (pointer.Position != mouse && !pointer.Held && World.Controls.At(pointer.Position) is Option option)
            option.Focus();
        mouse = pointer.Position;
    }

    void Choose(Dropdown dropdown, int place)
    {
        Close();
        dropdown.Value = place;
    }

    void Hang(Rect closed)
    {
        var rect = sheet.Get<Rect>()!;
        var foot = Owner.ToLocal(closed.Owner.ToWorld(new(0, -closed.Size.Y / 2, 0)));
        window.High(rows.Get<Rect>()!.Size.Y * Math.Min(1, (float)MostRows / rows.Children.Count));
        sheet.Wide(closed.Size.X);
        World.Layouts.Update();
        rect.Offset = new(foot.X, Math.Max(foot.Y - rect.Size.Y, -Canvas.ScreenHeight / 2) + rect.Size.Y / 2);
    }

    sealed class Option(Action choose) : Button(choose)
    {
        protected override void OnKey(Keystroke stroke)
        {
            var rows = Owner.Parent!.GetAllBelow<Option>();
            if (stroke.Key is Key.Up or Key.Down)
                World.Controls.Focus(rows[Math.Clamp(rows.IndexOf(this) + (stroke.Key == Key.Up ? -1 : 1), 0, rows.Count - 1)], byKey: true);
            else
                base.OnKey(stroke);
        }
    }
}
