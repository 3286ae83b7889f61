using Quillfen.Tallyvale.Actions;
using Quillfen.Tallyvale.Core.UI;
using Quillfen.Tallyvale.Sound;
using static Quillfen.Tallyvale.Actions.Script;
using static Quillfen.Tallyvale.Maths.InterpolateFct;

namespace Quillfen.Tallyvale;

/// <summary>The game's curtain: number rods that drop row by row until they fill the screen, and fall out of it once the next scene is there.</summary>
public sealed class LoadAnimRod : GOLoader
{
    /// <summary>The layer that only the curtain's own camera draws.</summary>
    public const string Layer = "Load";

    const int Rows = 10;
    const float BlockDepth = 0.35f, BackgroundAlpha = 0.5f, DropTime = 0.25f, FallTime = 0.5f;

    /// <summary>Seconds after which the curtain lifts even if a picture is still missing.</summary>
    const float LongestWait = 5;

    // A block waits here for its drop, far above the picture.
    const float WaitingHeight = 50;

    public required Template m_RodTemplate;
    public required Sprite m_Background;
    public required Camera m_Cam;

    /// <summary>The blocks in the order of their creation: row by row from below, each from the left.</summary>
    public readonly List<SceneObject> m_LGo = [];

    public readonly ActionManager mActManager = new();

    public AudioSource? m_EndSound;

    /// <summary>The window's shape that the columns fit.</summary>
    float shape;

    int columns;

    protected override void OnCreated()
    {
        OutliveScenes();
        mActManager.Start();
        StartFadeIn();
    }

    protected override void OnFrame()
    {
        if (World.Screen.Shape != shape)
            FitWindow();
        mActManager.Update();
        var main = Camera.Main;
        m_Cam.HalfHeight = main.HalfHeight;
        m_Cam.Owner.Position = main.Owner.Position + Vector3.UnitZ;
    }

    public override void StartFadeIn()
    {
        CreateEndSound();
        mActManager.Add(InTurn(CurtainDrops(), Do(() => m_ActFadeIn?.Invoke())));
        SoundMgr.PlaySoundOnCam(Sounds.CurtainAppear);
    }

    public override void StartFadeOut()
    {
        m_IsFadingOut = true;
        mActManager.Add(InTurn(NextSceneAppears(), Do(World.Pictures.TidyBehindCover), CurtainFalls(), Do(() => m_ActFadeOut?.Invoke())));
    }

    ActionParallel CurtainDrops()
    {
        shape = World.Screen.Shape;
        var group = MissingColumnsDrop();
        group.AddAction(FadeBackground(Equations.QuartEaseIn, 0, BackgroundAlpha, DropTime));
        return group;
    }

    ActionParallel MissingColumnsDrop()
    {
        var group = new ActionParallel();
        var needed = Math.Max(columns, (int)MathF.Ceiling(shape * Rows));
        for (var row = 0; row < Rows; row++)
            for (var column = columns; column < needed; column++)
                group.AddAction(Drop(CreateBlock(column, row), column, row));
        columns = needed;
        return group;
    }

    // Cells stay square when the window changes its shape, so a wider one needs more of them.
    void FitWindow()
    {
        foreach (var block in m_LGo)
            block.Get<GUIAnchor>()!.m_ViewportPosition.X *= shape / World.Screen.Shape;
        shape = World.Screen.Shape;
        if (!m_IsFadingOut)
            mActManager.Add(MissingColumnsDrop());
    }

    ActionParallel CurtainFalls() => Together(
    [
        FadeBackground(Equations.Linear, BackgroundAlpha, 0, FallTime),
        InTurn(Pause(0.25f), Do(PlayEndSound)),
        .. m_LGo.Select(static (block, i) => InTurn(Pause(i / 100f), Fall(block.Get<GUIAnchor>()!))),
    ]);

    /// <summary>Holds the curtain until the pictures behind it are there. Its first frame only asks for them.</summary>
    ActionDelegate NextSceneAppears()
    {
        var start = Clock.Time;
        return new() { DoActionEvent = () => Clock.Time - start < 0.05f || !World.Pictures.AreShown && Clock.Time - start < LongestWait };
    }

    ActionInterpolate FadeBackground(Equations equation, float from, float to, float duration)
    {
        var fade = new ActionInterpolate(equation, from, to, duration);
        fade.m_UpdateValue = () => m_Background.Alpha = fade.m_Result;
        return fade;
    }

    /// <summary>A rod that fills a cell of the screen with its square head. Its anchor is the cell's lower left corner.</summary>
    GUIAnchor CreateBlock(int column, int row)
    {
        var anchor = new GUIAnchor { m_Cam = m_Cam, m_ViewportPosition = new(column * 0.1f / shape, WaitingHeight, BlockDepth) };
        var block = new SceneObject("Block") { anchor, new CamOrthoSync { m_ForcedOri = 5 } };
        Owner.Add(block);
        anchor.RefreshPos();

        var rod = m_RodTemplate.Copy(block);
        rod.LocalPosition = new(0.25f, 0.5f, 0);
        var sprite = rod.Get<RodSprite>()!;
        sprite.Value = Chance.Whole(1, 10);
        sprite.m_RodSpriteRenderer!.SortingOrder = -row; // bodies hang down behind the heads of the rows below
        block.SetLayerBelow(Layer);
        m_LGo.Add(block);
        return anchor;
    }

    static ActionSerie Drop(GUIAnchor block, int column, int row)
    {
        var drop = new ActionInterpolate(Equations.BounceEaseOut, 1.2f, row * 0.1f, DropTime);
        drop.m_UpdateValue = () => block.m_ViewportPosition.Y = drop.m_Result;
        return InTurn(Pause((column + 9 * row) * 0.045f * 0.25f), drop);
    }

    static ActionInterpolate Fall(GUIAnchor block)
    {
        var start = block.m_ViewportPosition.Y;
        var fall = new ActionInterpolate(Equations.QuadEaseIn, start, start - 1.2f, FallTime);
        fall.m_UpdateValue = () => block.m_ViewportPosition.Y = fall.m_Result;
        return fall;
    }

    // Made now and heard at the end: the next scene's first frames have enough to do.
    void CreateEndSound()
    {
        m_EndSound = SoundMgr.PlaySound(Sounds.CurtainDisappear, m_Cam.Owner.Position);
        if (m_EndSound == null)
            return;
        m_EndSound.Owner.OutliveScenes();
        m_EndSound.Stop();
        m_EndSound.Owner.Active = false;
        m_EndSound.PlaysWhenEnabled = true;
    }

    void PlayEndSound()
    {
        if (m_EndSound is not { IsAlive: true })
            return;
        m_EndSound.Owner.Position = m_Cam.Owner.Position;
        m_EndSound.Owner.Active = true;
    }
}
