using System.Reactive;

namespace Quillfen.Engine;

/// <summary>A higher level lies over a lower one, whichever opened first.</summary>
public enum ModalLevel { Dialog, Waiting, Cover }

/// <summary>
/// Lifts its object over everything else and keeps pointer and keyboard from all that lies below.
/// It is open as long as it can be seen: show and hide it by its object, or by a group's alpha.
/// </summary>
public sealed class Modal : Component, IEnclosure
{
    readonly Notice<Unit> escaped = new("escape pressed");

    public ModalLevel Level { get; init; }

    /// <summary>Escape was pressed while this lay on top. Nothing closes by itself.</summary>
    public IObservable<Unit> Escaped => escaped;

    public bool IsOnTop => IsRunning && World.Modals.Top == this;

    /// <summary>Gets the keyboard back when this closes.</summary>
    internal Control? FocusedBefore { get; set; }

    internal bool CanBeSeen => IsRunning && Owner.Inherited.Alpha > 0;

    internal void Escape() => escaped.Tell(default);

    // A list that drops down inside a scroll area is not cut off by it.
    Inherited IEnclosure.Restrict(Inherited outer) => outer with { Window = null };

    private protected override void OnEntered() => World.Modals.Add(this);
}

/// <summary>The open modal layers, from the lowest to the top. It gives them their depth, and the pointer to the top one alone.</summary>
public sealed class ModalStack(World world)
{
    /// <summary>Nearer than anything of a scene. Each layer has this much depth for its own parts.</summary>
    const float FirstDepth = -100, LayerDepth = 10;

    readonly List<Modal> running = [], open = [];
    IDisposable? block;

    public Modal? Top { get; private set; }

    /// <summary>Whether an object lies at the depth of the modal layers.</summary>
    internal static bool Holds(SceneObject thing) => thing.Matrix.M43 < FirstDepth + LayerDepth;

    internal void Add(Modal modal)
    {
        if (!running.Contains(modal))
            running.Add(modal);
    }

    internal void Update()
    {
        Control? returning = null;
        running.RemoveAll(static modal => !modal.IsRunning);
        for (var i = open.Count - 1; i >= 0; i--)
            if (!open[i].CanBeSeen)
            {
                returning = open[i].FocusedBefore ?? returning;
                open.RemoveAt(i);
            }
        foreach (var modal in running)
            if (!open.Contains(modal) && modal.CanBeSeen)
                Open(modal);
        for (var i = 0; i < open.Count; i++)
        {
            var thing = open[i].Owner;
            thing.LocalPosition = thing.LocalPosition with { Z = FirstDepth - i * LayerDepth - (thing.Parent?.Position.Z ?? 0) };
        }

        var top = open.Count > 0 ? open[^1] : null;
        if (top == Top)
            return;
        block?.Dispose();
        (Top, block) = (top, top == null ? null : world.Input.BlockPointer(except: top.Owner));
        if (world.Controls.Focused is not { IsOffered: true })
            world.Controls.Focus(returning is { IsOffered: true } ? returning : null, world.Controls.FocusCameByKey);
    }

    void Open(Modal modal)
    {
        // After a click the keyboard returns to no button: an Enter too many would open the dialog again.
        modal.FocusedBefore = world.Controls.FocusCameByKey ? world.Controls.Focused : null;
        open.Insert(open.FindLastIndex(other => other.Level <= modal.Level) + 1, modal);
    }
}
