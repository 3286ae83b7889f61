using Quillfen.Tallyvale.Core.Parallax;

namespace Quillfen.Tallyvale;

/// <summary>The desert where rocks are broken into stones: an endless row of stretches, each closed by a hungry tortoise.</summary>
public sealed partial class StStage : Stage
{
    /// <summary>A stretch and the gap after it, as ways of the camera; and how many times faster the ground slides by.</summary>
    const float m_MiniSceneSize = 1.3f, m_MiniSceneGap = 2, m_ParallaxEffect = 5;

    /// <summary>From the middle of one stretch to that of the next, on the ground.</summary>
    public const float StretchLength = m_ParallaxEffect * (m_MiniSceneSize + m_MiniSceneGap);

    /// <summary>The walls stand so far outside the edges of the screen.</summary>
    public const float WallDistance = 1;

    /// <summary>No stone lies nearer to a wall: it is seen whole.</summary>
    const float StoneDistance = WallDistance + 0.5f;

    /// <summary>On the ground, before all rocks.</summary>
    static readonly Vector3 stonePlace = new(0, StItemStone.YGround, -0.4f);

    /// <summary>The most stones that one stretch holds.</summary>
    public const int MostStones = 35;

    /// <summary>Only the last stretches keep their objects.</summary>
    public const int LiveStretches = 3;

    const int FewestStones = 25, EasyStretches = 2;

    static readonly int[] easyRocks = [5, 4, 3, 2];

    public static StStage? Inst;

    public new readonly Logic m_Logic = new();
    public required Template[] m_AModel, m_LFissurePrefabs;
    public required Template m_ToolModel;
    public required ParallaxMgr m_ParallaxMgr;

    /// <summary>They travel with the view, and keep the stones within the child's reach.</summary>
    public required SceneObject m_LeftWall, m_RightWall;

    /// <summary>From the first stretch to the present one; none for those that are left behind.</summary>
    public readonly List<StMiniScene?> m_LMiniScene = [];

    public readonly StToolMgr m_ToolMgr = new();

    /// <summary>All that have fallen out of a rock or the packer.</summary>
    internal readonly List<StItemStone> looseStones = [];

    readonly LyingRow row = new();

    /// <summary>The stretches have come from a saved game.</summary>
    public bool m_Loading;

    int m_LastModelChoosen = -1;

    protected override void OnCreated() => (Inst, StToolMgr.Inst) = (this, m_ToolMgr);

    protected override void OnStarted()
    {
        base.OnStarted();
        m_ParallaxMgr.XDepassementMax = 1.5f * (m_MiniSceneGap + m_MiniSceneSize);
    }

    public override void LogicStart()
    {
        if (m_Loading)
            return;
        m_LMiniScene.Clear();
        m_LMiniScene.AddRange(new StMiniScene?[m_Logic.m_CurrentMiniScene]);
        CreateNextMiniScene(keepsWayBack: false);
    }

    // Nothing grows back in the desert: only the packer's building takes time.
    public override void LogicUpdate(TimeSpan elapsed) => m_ToolMgr.LogicUpdate(elapsed);

    public override void ManualUpdate()
    {
        m_ToolMgr.ManualUpdate();
        var view = Camera.Main.View;
        m_LeftWall.Position = new(view.Min.X - WallDistance, 7, 0);
        m_RightWall.Position = new(view.Max.X + WallDistance, 7, 0);
        looseStones.RemoveAll(static stone => !stone.isAlive());
        row.Spread(looseStones, stonePlace, m_LeftWall.Position.X + StoneDistance, m_RightWall.Position.X - StoneDistance);
    }

    public override void EnterStage()
    {
        var current = GetCurrentMiniScene();
        m_CameraPosition.X = current.Middle;
        base.EnterStage();
        SetXMin(current.m_XMin);
        foreach (var stretch in m_LMiniScene)
            stretch?.m_ToolBlocker.Owner.Active = stretch == current;
        m_ToolMgr.OpenAndMoveTools(m_Logic.m_CurrentMiniScene);
        // At once, so that the right pictures are made while the clouds cover the screen.
        foreach (var piece in Owner.GetAllBelow<ParallaxScript>())
            piece.RecomputePosition();
        BkCounterMgr.Inst?.SetCounterVisible(Model.Stone, true);
        BkCounterMgr.Inst?.SetCounterVisible(Model.Apple, true);
    }

    protected override void OnDestroyed()
    {
        if (Inst == this)
            (Inst, StToolMgr.Inst) = (null, null);
    }

    public StMiniScene GetCurrentMiniScene() =>
        m_LMiniScene[m_Logic.m_CurrentMiniScene] ?? throw new InvalidOperationException("The stretch that the child is in was never built.");

    public float GetCurrentMiniSceneXMin() => GetCurrentMiniScene().m_XMin;
    public float GetPreviousMiniSceneXMin() => m_LMiniScene.ElementAtOrDefault(m_Logic.m_CurrentMiniScene - 1)?.m_XMin ?? 0;
    public void SetXMin(float x) => m_ParallaxMgr.m_CamXMin = x;

    public int CountLeftRocksInMiniScene()
    {
        var whole = 0;
        foreach (var rock in GetCurrentMiniScene().m_LGenerator)
            if (!rock.HasExploded())
                whole++;
        return whole;
    }

    /// <summary>Whether the tortoise at the end of this stretch has gone.</summary>
    public bool IsWayFree(int stretch) =>
        stretch >= 0 && stretch < m_Logic.m_CurrentMiniScene && m_LMiniScene[stretch] is not { m_ToolBlocker.Owner.Active: true };

    /// <summary>Puts a piece of the landscape into a stretch: at -1 is the left end of its rocks in a square view, at 1 the right one.</summary>
    public static void PlaceToolnMiniScene(int stretch, SceneObject piece, float radiusFraction)
    {
        var slide = piece.GetAbove<ParallaxScript>() ?? throw new ArgumentException($"{piece} is no part of a landscape.", nameof(piece));
        slide.m_OriPos.X = stretch * StretchLength + m_ParallaxEffect * m_MiniSceneSize / 2 * radiusFraction;
        slide.RecomputePosition();
    }

    /// <summary>The tortoise is paid: the next stretch is there, and the child may go on to it.</summary>
    public void OpenNextMiniScene()
    {
        m_Logic.m_CurrentMiniScene++;
        CreateNextMiniScene(keepsWayBack: true);
        World.Pictures.MakeInAdvance(GetCurrentMiniScene().m_GO, LifeToken);
    }

    /// <summary>The way back closes, which draws the view to the new stretch, and the helpers come along.</summary>
    public void MoveOn()
    {
        SetXMin(GetCurrentMiniSceneXMin());
        m_ToolMgr.OpenAndMoveTools(m_Logic.m_CurrentMiniScene, walks: true);
    }

    /// <summary>A new stretch, with rocks by chance.</summary>
    public void CreateNextMiniScene(bool keepsWayBack) =>
        CreateNextMiniScene([.. DrawRockSizes().Select(static stones => new PersistantData_StGeneratorRock(false, stones, 0))], finished: false, keepsWayBack);

    /// <summary>A stretch with these rocks. It lies where the child is, also an earlier one whose stones have come along.</summary>
    public void CreateNextMiniScene(List<PersistantData_StGeneratorRock> rocks, bool finished, bool keepsWayBack)
    {
        if (m_LMiniScene.Count >= LiveStretches)
            LeaveBehind(m_LMiniScene.Count - LiveStretches);
        if (finished)
        {
            m_LMiniScene.Add(null);
            return;
        }

        var number = m_Logic.m_CurrentMiniScene;
        var (middle, radius) = (number * (m_MiniSceneSize + m_MiniSceneGap), 0.1875f * World.Screen.Shape);
        var ground = new SceneObject($"MiniScene{number}");
        Owner.Add(ground);
        var stretch = new StMiniScene(ground, AddBlocker(ground, middle)) { m_XMin = middle - radius, m_XMax = middle + radius };
        foreach (var saved in rocks)
        {
            var rock = AddOneRockToMiniScene(stretch, saved.nbStones);
            if (saved.exploded)
                rock.DoExplose(saved.nbStonesLeft, withSound: false);
        }
        m_LMiniScene.Add(stretch);

        m_ParallaxMgr.m_CamXMax = stretch.m_XMax;
        if (!keepsWayBack)
            SetXMin(stretch.m_XMin);
    }

    IEnumerable<int> DrawRockSizes()
    {
        if (m_Logic.m_CurrentMiniScene < EasyStretches)
            return easyRocks;
        List<int> sizes = [];
        for (var left = Chance.Whole(FewestStones, MostStones + 1); left > 0; left -= sizes[^1])
            sizes.Add(Chance.Whole(1, left));
        return sizes;
    }

    StGeneratorRock AddOneRockToMiniScene(StMiniScene stretch, int stones)
    {
        var last = m_LastModelChoosen;
        do
            m_LastModelChoosen = Chance.Whole(0, m_AModel.Length);
        while (m_LastModelChoosen == last && m_AModel.Length > 1);

        var thing = m_AModel[m_LastModelChoosen].Copy(stretch.m_GO);
        var rock = thing.Get<StGeneratorRock>()!;
        (rock.m_Logic.m_State, rock.m_Logic.m_MaxItem) = (GeneratorBase.State.Opened, stones);
        rock.ManualStart();

        // Each stands a little before the last one, and so slides a little faster.
        var step = -0.01f * stretch.m_LGenerator.Count;
        thing.LocalScale = new(new Vector2(rock.m_ScaleForOne * MathF.Sqrt(stones) * 0.71f), 1);

        // The child sees a stretch first from its middle, or from its left end after the tortoise.
        var (edge, lag) = (Camera.Main.HalfWidth, m_ParallaxEffect * (stretch.Middle - stretch.m_XMin));
        var x = stretch.TakeRoom(rock, reach: m_ParallaxEffect * m_MiniSceneSize / 2 * World.Screen.Shape, leftEdge: -edge, rightEdge: edge - lag);
        Place(thing, new((m_ParallaxEffect - step / 2) * stretch.Middle + x, step - 3.5f, step));
        stretch.m_LGenerator.Add(rock);
        return rock;
    }

    StToolBlocker AddBlocker(SceneObject ground, float middle)
    {
        var blocker = m_ToolModel.Copy(ground).Get<StToolBlocker>()!;
        blocker.m_Logic.m_State = GeneratorBase.State.Opened;
        blocker.LD_ChoosePriceOfNextMiniScene();
        Place(blocker.Owner, new(m_ParallaxEffect * (m_MiniSceneSize / 2 + middle) - 3, -2.42f, 0));
        return blocker;
    }

    void Place(SceneObject thing, Vector3 place)
    {
        thing.Add(new ParallaxScript { m_OriPos = place });
        thing.LocalPosition = m_ParallaxMgr.ComputePosFromCam(place, default) with { Y = place.Y };
    }

    // Stones that were pushed along for so long go to the counter by themselves, rather than vanish with their stretch.
    void LeaveBehind(int index)
    {
        if (m_LMiniScene[index] is not { } stretch)
            return;
        foreach (var stone in stretch.LyingStones())
        {
            stone.Owner.SetParent(Owner);
            stone.SendToBasket();
        }
        stretch.m_GO.Destroy();
        m_LMiniScene[index] = null;
    }
}
