using Quillfen.Tallyvale.Actions;
using Quillfen.Tallyvale.Maths;
using static Quillfen.Tallyvale.Actions.Script;

namespace Quillfen.Tallyvale;

/// <summary>The panel of one of our other games.</summary>
public sealed class BT_AddPannel : Component
{
    /// <summary>Its picture, and on it what only the panel in the centre shows.</summary>
    public required SceneObject m_Root;

    public void SetActiveBuyOptions(bool active)
    {
        foreach (var option in m_Root.Children)
            option.Active = active;
    }
}

/// <summary>
/// The carousel: one panel in the centre, those that were seen in a stack above it ("left"), those to come in one below ("right").
/// Panels and anchors are its children, so that it may turn while its window still grows.
/// </summary>
public sealed class AddPannel : Component
{
    public const float LeftTilt = 50, RightTilt = 310;
    const float MoveSeconds = 0.25f, FadeSeconds = 0.35f;

    public required List<BT_AddPannel> m_LBtAdd;

    /// <summary>The centre, and the nearest place of each stack.</summary>
    public required SceneObject m_Center, m_Left, m_Right;

    public required SceneObject m_BTLeft, m_BTRight;

    /// <summary>The nearest panel comes first.</summary>
    public readonly List<BT_AddPannel> m_LBtAddLeft = [], m_LBtAddRight = [];

    public BT_AddPannel? m_Current;

    readonly ActionManager mActManager = new();

    protected override void OnStarted()
    {
        Init();
        mActManager.Start();
    }

    protected override void OnFrame() => mActManager.Update();

    public void Init()
    {
        FilterDisabledPurchases();
        m_LBtAddLeft.Clear();
        m_LBtAddRight.Clear();
        m_Current = m_LBtAdd.FirstOrDefault();
        m_BTLeft.Active = m_BTRight.Active = m_Current != null;
        if (m_Current != null)
            Put(m_Current, m_Center, default, 1);
        foreach (var (depth, panel) in m_LBtAdd.Skip(1).Index())
        {
            Put(panel, m_Right, new(0, -depth, depth), AlphaAt(depth));
            panel.SetActiveBuyOptions(false);
            m_LBtAddRight.Add(panel);
        }
    }

    public void FilterDisabledPurchases() => m_LBtAdd.RemoveAll(static panel => !panel.Owner.IsActiveInScene);

    public void Next() => Turn(m_LBtAddRight, m_LBtAddLeft, m_Left);

    public void Prec() => Turn(m_LBtAddLeft, m_LBtAddRight, m_Right);

    public void Step(int direction)
    {
        if (direction > 0)
            Next();
        else
            Prec();
    }

    /// <summary>Moves a panel, tilts it the short way round and fades it.</summary>
    public static ActionBase ComputeAction(SceneObject panel, Vector3 place, float tilt, float alpha, Vector3 scale)
    {
        var sprite = panel.GetBelow<Sprite>();
        var (fromPlace, fromScale, fromAlpha) = (panel.LocalPosition, panel.LocalScale, sprite?.Alpha ?? 1);
        var (fromTilt, toTilt) = (Signed(panel.LocalAngles.X), Signed(tilt));
        return new Ease(MoveSeconds, share =>
        {
            panel.LocalPosition = Vector3.Lerp(fromPlace, place, share);
            panel.LocalScale = Vector3.Lerp(fromScale, scale, share);
            panel.LocalAngles = panel.LocalAngles with { X = (float.Lerp(fromTilt, toTilt, share) + 360) % 360 };
            sprite?.Alpha = float.Lerp(fromAlpha, alpha, share);
        });

        static float Signed(float degrees) => degrees > 180 ? degrees - 360 : degrees;
    }

    public static ActionBase ComputeColorAct(SceneObject picture, Colour from, Colour to) =>
        new Ease(FadeSeconds, share => picture.Get<Sprite>()!.Colour = Colour.Mix(from, to, share));

    static float AlphaAt(int depth) => 2 / MathF.Exp(depth + 2);

    static void Put(BT_AddPannel panel, SceneObject anchor, Vector3 beside, float alpha)
    {
        (panel.Owner.LocalPosition, panel.Owner.LocalAngles, panel.Owner.LocalScale) = (anchor.LocalPosition + beside, anchor.LocalAngles, anchor.LocalScale);
        panel.m_Root.Get<Sprite>()!.Colour = Colour.White with { A = alpha };
    }

    static ActionBase Move(BT_AddPannel panel, SceneObject anchor) =>
        ComputeAction(panel.Owner, anchor.LocalPosition, anchor.LocalAngles.X, 1, anchor.LocalScale);

    void Turn(List<BT_AddPannel> giving, List<BT_AddPannel> taking, SceneObject topOfTaking)
    {
        mActManager.ToTheEnd();
        mActManager.Clear();
        if (giving is not [var coming, ..] || m_Current is not { } going)
            return;
        giving.RemoveAt(0);
        var rise = giving == m_LBtAddRight ? 1 : -1;
        mActManager.Add(Together([.. Shift(giving, new(0, rise, -1)), .. Shift(taking, new(0, rise, 1))]));
        mActManager.Add(Together(
            InTurn(Move(going, topOfTaking), Do(() =>
            {
                taking.Insert(0, going);
                going.SetActiveBuyOptions(false);
            })),
            InTurn(Move(coming, m_Center), Do(() =>
            {
                m_Current = coming;
                coming.SetActiveBuyOptions(true);
            })),
            ComputeColorAct(going.m_Root, Colour.White, Colour.White with { A = AlphaAt(0) })));
    }

    IEnumerable<ActionBase> Shift(List<BT_AddPannel> stack, Vector3 by) => stack.Select((panel, depth) =>
        ComputeAction(panel.Owner, panel.Owner.LocalPosition + by, stack == m_LBtAddLeft ? LeftTilt : RightTilt, AlphaAt(depth), panel.Owner.LocalScale));

    /// <summary>Arrives also when it is aborted: the next shift counts from where the panels are.</summary>
    sealed class Ease(float seconds, Action<float> show) : ActionTimed(seconds)
    {
        protected override void Change() => show(InterpolateFct.Interpol(InterpolateFct.Equations.QuadEaseIn, Elapsed, 0, 1, m_Duration));

        protected override void Finish() => show(1);
    }
}
