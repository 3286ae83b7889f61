using Quillfen.Tallyvale.Actions;
using Quillfen.Tallyvale.Localization;
using Quillfen.Tallyvale.Maths;
using Quillfen.Tallyvale.Sound;
using static Quillfen.Tallyvale.Actions.Script;

namespace Quillfen.Tallyvale;

/// <summary>The gate for those who can read: two numbers stand there as words, and their digits have to be tapped in this order.</summary>
public sealed class AgeGatePopUpNum(TextManager textManager) : AgeGatePopUp
{
    public TextMesh? m_Tilte, m_Content;

    /// <summary>The two numbers as words.</summary>
    public required TextMesh m_X, m_Y;

    public required SceneObject m_Root, m_Quad;
    public required List<BT_AgeGateNum> m_LBT;

    /// <summary>Keeps the popup's size while the camera zooms. It rests while the popup grows.</summary>
    public required Component m_CamSync;

    public readonly string[] m_LName = ["One", "Two", "Three", "Four", "Five", "Six", "Seven", "Eight", "Nine"];
    public int m_NbTestsBeforeRandomize = 2, m_NbTestsSinceRandomize = -1;

    /// <summary>The digit tapped before in this attempt, or -1.</summary>
    public int m_PrecValue = -1;

    public int m_TestX, m_TestY;
    public bool m_InitCamSyncState;
    public string m_GA_CallingButton = "";

    readonly ActionManager mActManager = new();

    protected override void OnStarted()
    {
        base.OnStarted();
        mActManager.Start();
        m_InitCamSyncState = m_CamSync.Enabled;
    }

    protected override void OnFrame() => mActManager.Update();

    public override void Open(PassThroughAction action, string callingButton)
    {
        foreach (var button in m_LBT)
            button.Init();
        ClearAction();
        m_Action += action;
        m_IsOpened = m_Root.Active = m_Quad.Active = true;
        Randomize();
        m_GA_CallingButton = callingButton;
        ProfileContextManager.Instance?.m_AnalyticsMgr.EnterALevel("ParentsGate", World.Scenes.Active.Name, callingButton);
        mActManager.Clear(); // it may have been closed while it grew
        mActManager.Add(PopUp());
    }

    public override void Reset()
    {
        base.Reset();
        m_Root.Active = m_Quad.Active = false;
    }

    /// <summary>Asks for two other numbers.</summary>
    public void Randomize()
    {
        m_PrecValue = -1;
        m_TestX = Chance.Whole(1, 10);
        m_TestY = Chance.Whole(1, 9);
        if (m_TestY >= m_TestX)
            m_TestY++;
        m_X.Text = textManager.Get($"Number.{m_LName[m_TestX - 1]}");
        m_Y.Text = textManager.Get($"Number.{m_LName[m_TestY - 1]}");
        m_NbTestsSinceRandomize = 0;
    }

    /// <summary>Takes one tapped digit.</summary>
    public void Test(int digit)
    {
        m_NbTestsSinceRandomize++;
        if (m_PrecValue == m_TestX && digit == m_TestY)
        {
            ProfileContextManager.Instance?.m_AnalyticsMgr.WinCurrentLevel();
            InvokeAction();
            Reset();
            return;
        }
        m_PrecValue = digit;
        if (m_NbTestsSinceRandomize >= m_NbTestsBeforeRandomize)
            Randomize();
    }

    ActionSerie PopUp()
    {
        var grow = new ActionInterpolateVec3(InterpolateFct.Equations.BounceEaseOut, Vector3.Zero, Vector3.One, 0.75f);
        grow.m_UpdateValue = () => m_Root.LocalScale = grow.m_Result;
        return InTurn(
            Do(() =>
            {
                m_Root.LocalScale = default;
                m_CamSync.Enabled = false;
                SoundMgr.PlaySoundOnCam(Sounds.ProfileAppear);
            }),
            grow,
            Do(() => m_CamSync.Enabled = m_InitCamSyncState));
    }
}
