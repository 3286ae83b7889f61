using Quillfen.Tallyvale.Sound;
using static Quillfen.Tallyvale.BkTrayBase;

namespace Quillfen.Tallyvale;

/// <summary>Takes what a child writes freehand on the chests and machines, and reads it once the pen has rested.</summary>
public sealed class BkDrawReco(BkBasket basket)
{
    /// <summary>A digit that was read, the name of the way to write it, and where it stood.</summary>
    public sealed record RecoInfo(int m_Value, string m_Name, BkTrayBase m_Tray);

    const int MostPoints = 300, MostPointsOfAOne = 10;
    const float m_DelayAfterWrite = 0.75f, m_MorphDuration = 1, m_DurationAfterMorph = 1;

    /// <summary>A mouse needs longer than a finger to get to the next stroke of a digit.</summary>
    const float DelayForMouse = 1.5f;

    /// <summary>A larger one is measured as if it had this size.</summary>
    const float HatchSize = 0.8f;

    /// <summary>The pen leaves a point after this way. The small chests of long sums need them twice as fine; the test for a one counts them.</summary>
    const float Step = 0.2f, StepOnChest = Step / 2;

    /// <summary>A palm slips no further before the finger takes over from it.</summary>
    const float PalmSlip = 0.45f;

    static NbrRecoMgr? m_Reco;

    /// <summary>What was read last.</summary>
    public readonly List<RecoInfo> m_LRecoInfo = [];

    /// <summary>Whether the ink of a digit turns into the clean one; the same for a digit that is the wrong way round.</summary>
    public bool m_UseMorphing = true, m_UseMorphingForInversed;

    /// <summary>The strokes, in places of the panel, and the answer to which each belongs.</summary>
    readonly List<List<Vector2>> m_LLPnt = [];
    readonly List<BkTrayBase?> m_LTrayWhereIsDrawing = [];

    readonly List<IReadOnlyList<Vector2>> shownInk = [];
    readonly List<IReadOnlyList<NbrRecoPnt>> shownMorph = [];
    NbrMorphMgr? m_Morph;
    BkTrayBase? morphSlot;
    bool m_IsMorphing, isPenDown;
    double m_LastTimeWrite;

    /// <summary>How long the pen must rest before the ink is read, and whether that may still become longer.</summary>
    float patience;
    bool mayWaitLonger;

    int pointCount;

    static Vector2 Panel => BkBasket.Inst!.GetPosition().AsVector2();

    /// <summary>Gets ready for a board with cards. A child who only moves things never needs a recogniser.</summary>
    public void Start()
    {
        m_Reco ??= new();
        m_Morph ??= new();
    }

    /// <summary>Forgets all ink, and what it was about to report.</summary>
    public void Clear()
    {
        DropInk();
        m_IsMorphing = false;
    }

    /// <summary>True in the frame in which <see cref="m_LRecoInfo"/> is to be checked: at once, or when the morph has been shown.</summary>
    public bool Update()
    {
        FollowPen(basket.World.Input.Primary);
        // New ink waits for the morph, or the digit that is being shown would never be reported.
        if (m_IsMorphing)
            m_IsMorphing = !m_Morph!.ManualUpdate();
        else if (m_LLPnt.Count > 0 && !isPenDown && HasRested())
        {
            DoAnalyse();
            DropInk();
        }
        else
            return false;
        return !m_IsMorphing;
    }

    public void DrawInk()
    {
        shownInk.Clear();
        shownMorph.Clear();
        for (var i = 0; i < m_LLPnt.Count; i++)
            if (Waits(m_LTrayWhereIsDrawing[i]))
                shownInk.Add(m_LLPnt[i]);
        if (m_IsMorphing)
            foreach (var stroke in m_Morph!.m_MorphedFeatures)
                shownMorph.Add(stroke.m_LPnt);
        var colour = basket.GetCurrentModel().GetColor();
        NbrRecoGUIDraw.DrawInk(shownInk, static point => point + Panel, colour);
        NbrRecoGUIDraw.DrawInk(shownMorph, static point => point.m_Pnt + Panel, colour);
    }

    /// <summary>Keeps ink and morph on their answers while the board is laid out anew. A stroke ends there: the pen is now over another place.</summary>
    public void CarryInkThrough(Action layOut)
    {
        var (rooms, morphRoom) = (m_LTrayWhereIsDrawing.ConvertAll(RoomOf), RoomOf(morphSlot));
        layOut();
        isPenDown = false;
        for (var i = 0; i < m_LLPnt.Count; i++)
            m_LLPnt[i] = m_LLPnt[i].ConvertAll(point => Carry(point, rooms[i], m_LTrayWhereIsDrawing[i]));
        if (m_IsMorphing)
            m_Morph!.Move(point => Carry(point, morphRoom, morphSlot));

        static Vector2 Carry(Vector2 point, Box before, BkTrayBase? slot) =>
            LLPntUtil.TranslateAndRescaleCoordinateSystem(point, before.Centre, RoomOf(slot).Centre, RoomOf(slot).Width / before.Width);

        static Box RoomOf(BkTrayBase? slot) => slot switch
        {
            BkTray chest => Box.Around(chest.LocalCentre.AsVector2(), new(chest.ExternSide)),
            BkTransfo2 machine => Box.Around(machine.GetLocalPos().AsVector2(), new(2 * machine.m_RadiusInt)),
            _ => Box.Around(default, Vector2.One),
        };
    }

    /// <summary>The machine or else the cell at a place of the world.</summary>
    public BkTrayBase? FindTray_ReturnNull(Vector2 place) =>
        (BkTrayBase?)basket.GetLevel().m_TransfoMgr.FindTransfo(place.X, place.Y) ?? basket.GetLevel().m_TrayMgr.FindTray_ReturnNull(place.X, place.Y);

    /// <summary>Beside the board it is the first cell, in which no answer belongs.</summary>
    public BkTrayBase FindTray(Vector2 place) => FindTray_ReturnNull(place) ?? basket.GetLevel().m_TrayMgr.FindTray(place.X, place.Y);

    public bool IsInOneTray(Vector2 place) => FindTray_ReturnNull(place) is BkTransfo2 or BkTrayChest;

    void FollowPen(PointerState pointer)
    {
        if (pointer.Pressed && isPenDown && LLPntUtil.GetBoundingBox([m_LLPnt[^1]]) is { Width: <= PalmSlip, Height: <= PalmSlip })
            DropTap(); // here is the finger
        if (pointer.Pressed && pointCount < MostPoints && basket.IsOpen())
        {
            (isPenDown, patience, mayWaitLonger) = (true, m_DelayAfterWrite, basket.World.Input.Touches.Count == 0);
            m_LLPnt.Add([]);
            m_LTrayWhereIsDrawing.Add(null);
        }
        if (!isPenDown)
            return;

        var place = Camera.Main.ScreenToWorld(pointer.Position).AsVector2();
        var (stroke, under) = (m_LLPnt[^1], FindTray_ReturnNull(place));
        if (pointer.Held && Waits(under))
            m_LTrayWhereIsDrawing[^1] ??= under;
        var step = m_LTrayWhereIsDrawing[^1] is BkTrayChest ? StepOnChest : Step;
        if (pointCount < MostPoints && (stroke.Count == 0 || Vector2.Distance(place - Panel, stroke[^1]) > step))
        {
            stroke.Add(place - Panel);
            pointCount++;
        }

        (isPenDown, m_LastTimeWrite) = (pointer.Held, Clock.Time);
        // A swift hand leaves no more points than a tap does, but they lie further apart.
        if (isPenDown || stroke.Count > 2 || Vector2.Distance(stroke[0], stroke[^1]) > Step)
            return;
        DropTap();
        if (!basket.World.Input.PointerWasTakenAway && under is { m_AnswerState: not AnswerState.WaitForRecoHelp })
            basket.AddFalseAnswer();
    }

    bool HasRested()
    {
        if (mayWaitLonger && Clock.Time > m_LastTimeWrite + patience)
            (mayWaitLonger, patience) = (false, LacksStrokes() ? DelayForMouse : patience);
        return Clock.Time > m_LastTimeWrite + patience;
    }

    /// <summary>Whether the latest ink lies on a chest and is not its digit, or not yet.</summary>
    bool LacksStrokes()
    {
        if (m_LTrayWhereIsDrawing[^1] is not BkTrayChest chest)
            return false;
        var strokes = m_LLPnt[(m_LTrayWhereIsDrawing.FindLastIndex(slot => slot != chest) + 1)..];
        return strokes.Sum(static stroke => stroke.Count) < 2 || Recognise(strokes) is not { m_IsInverted: false } found || found.GetNum() != chest.m_GoalValue;
    }

    static NbrRecoLetterPto? Recognise(List<List<Vector2>> ink)
    {
        var strokes = ink.ConvertAll(static stroke => stroke.ToList());
        LLPntUtil.ResizeAndCenterLLP(strokes, NbrRecoMgr.DrawingSize);
        m_Reco!.AnalyseLLPnt(strokes);
        return m_Reco.Winner;
    }

    /// <summary>Reads each run of strokes that lie on the same answer. True if a digit was among them.</summary>
    public bool DoAnalyse()
    {
        m_LRecoInfo.Clear();
        for (int start = 0, end = 0; start < m_LLPnt.Count; start = end)
        {
            var slot = m_LTrayWhereIsDrawing[start];
            while (end < m_LLPnt.Count && m_LTrayWhereIsDrawing[end] == slot)
                end++;
            var strokes = m_LLPnt[start..end];
            if (!Waits(slot) || strokes.Sum(static stroke => stroke.Count) < 2)
                continue;
            if (slot is BkTransfo2 machine)
                ReadOne(strokes[^1], machine);
            else
                ReadDigit(strokes, (BkTrayChest)slot!);
        }
        return m_LRecoInfo.Count > 0;
    }

    void ReadOne(List<Vector2> stroke, BkTransfo2 machine)
    {
        if (!LooksLikeOne(stroke))
        {
            basket.AddFalseAnswer();
            return;
        }
        Log.Info("Found with quick remainder reco : 1");
        m_LRecoInfo.Add(new(1, "1", machine));
    }

    void ReadDigit(List<List<Vector2>> strokes, BkTrayChest chest)
    {
        var (found, box) = (Recognise(strokes), LLPntUtil.GetBoundingBox(strokes));
        if (found is { m_IsInverted: false })
            m_LRecoInfo.Add(new(found.GetNum(), found.m_Name, chest));
        else
        {
            // Also a mirrored digit counts: a child who writes it so every time needs the tutor most.
            SoundMgr.PlaySoundOnCam(Sounds.RecoUnknown, 0.2f);
            basket.AddFalseAnswer();
        }
        if (found == null || !(found.m_IsInverted ? m_UseMorphingForInversed : m_UseMorphing))
            return;
        // The clean digit shows what was read. Only the right one is held for a while: a wrong one is to be answered.
        var hold = found.GetNum() == chest.m_GoalValue ? m_DurationAfterMorph : 0;
        m_Morph!.StartMorph(m_Reco!.m_MaxHypoKRM, box.Min.X, box.Min.Y, box.Width, box.Height, m_MorphDuration, hold);
        (m_IsMorphing, morphSlot) = (true, chest);
    }

    /// <summary>A short stroke that goes more down than sideways, from its start or from its top; or one that rises steeply to a top and leaves it.</summary>
    public static bool LooksLikeOne(List<Vector2> stroke)
    {
        if (CountPointsOnHatch(stroke) > MostPointsOfAOne)
            return false;
        var (first, top, last) = (stroke[0], stroke.MaxBy(static point => point.Y), stroke[^1]);
        return Falls(first, last) || Vector2.DistanceSquared(top, last) >= 1e-10f && (Falls(top, first) || Falls(top, last));

        static bool Falls(Vector2 from, Vector2 to) => to.Y - from.Y < -Math.Abs(to.X - from.X);
    }

    /// <summary>How many points the pen would have left, had the stroke been no larger than the hatch.</summary>
    static int CountPointsOnHatch(List<Vector2> stroke)
    {
        var box = LLPntUtil.GetBoundingBox([stroke]);
        var step = Step * Math.Max(1, Math.Max(box.Width, box.Height) / HatchSize);
        var (count, last) = (1, stroke[0]);
        foreach (var point in stroke)
            if (Vector2.Distance(point, last) > step)
                (count, last) = (count + 1, point);
        return count;
    }

    /// <summary>A tap is no ink: two of them would be read as a digit.</summary>
    void DropTap()
    {
        pointCount -= m_LLPnt[^1].Count;
        m_LLPnt.RemoveAt(m_LLPnt.Count - 1);
        m_LTrayWhereIsDrawing.RemoveAt(m_LTrayWhereIsDrawing.Count - 1);
    }

    void DropInk()
    {
        m_LLPnt.Clear();
        m_LTrayWhereIsDrawing.Clear();
        (pointCount, isPenDown) = (0, false);
    }

    static bool Waits(BkTrayBase? slot) => slot is { m_AnswerState: AnswerState.WaitForReco };
}
