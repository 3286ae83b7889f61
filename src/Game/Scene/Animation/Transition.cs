using Quillfen.Tallyvale.Sound;
using Quillfen.Tallyvale.Utilities;
using static Quillfen.Tallyvale.Core.ScTreasure;

namespace Quillfen.Tallyvale.Core.Animation;

/// <summary>Covers the screen with ten clouds, changes the stage behind them and lets them fly away.</summary>
[HookOrder(-50)] // a change of stage moves the camera
public sealed class Transition : Component
{
    const float CloudInterval = 0.02f;

    /// <summary>How far the clouds have gone when a child sees the map, and at once taps where it wants to go.</summary>
    const float MapAppears = 0.4f;

    public enum State
    {
        NoTransition = 0,

        /// <summary>The clouds appear.</summary>
        StartTransition = 1,

        /// <summary>The clouds leave.</summary>
        EndTransition = 2,
    }

    public static Transition? Inst;

    public StageChoice m_Goal;
    public State m_State;

    /// <summary>All clouds are there: the next frame changes the stage.</summary>
    public bool JustStartedEnd;

    /// <summary>When a cloud last appeared, or was still leaving.</summary>
    public double m_NuageTime;

    /// <summary>Clouds shown so far.</summary>
    public int m_NbNuage;

    /// <summary>How far the clouds have gone, from 0 to 1.</summary>
    public float m_TransNuage;

    /// <summary>The clouds in the order of their coming. When they leave, the shuffled numbers tell how fast each one fades.</summary>
    public readonly List<int> ListNuage = [.. Enumerable.Range(0, Clouds.Count)];

    public readonly List<Vector3> ListNuagePos = [];
    public Sprite[] NuageTab = [];

    Task cloudPictures = Task.CompletedTask;

    /// <summary>True from the first cloud to the last.</summary>
    public static bool IsPlayingCloudsTransition => Inst is { m_State: not State.NoTransition };

    /// <summary>Whether taps on the stage are ignored, for a child does not see what it taps.</summary>
    public static bool IsHidingStage => IsPlayingCloudsTransition && !(Inst!.m_Goal == StageChoice.Map && Inst.m_TransNuage >= MapAppears);

    /// <summary>The only way to change the stage. While the clouds are up, the first goal wins.</summary>
    public static void GoTo(StageChoice goal)
    {
        if (Inst == null || IsPlayingCloudsTransition)
            return;
        if (ScTreasure.Inst?.GetStage(goal) == null)
        {
            Log.Warning($"There is no stage {goal} to go to.");
            return;
        }
        TutoManager.Instance?.ResetAllTuto();
        Inst.m_Goal = goal;
        Inst.StartTransition();
    }

    public void StartTransition()
    {
        m_State = State.StartTransition;
        SoundMgr.PlaySoundOnCam(Sounds.EnterInStage, 0.4f);
        ListNuage.Shuffle();
        cloudPictures = World.Pictures.Ready(Owner); // a cloud pops up whole, not half of it first
    }

    /// <summary>Changes the stage without the clouds' coming.</summary>
    public void StartEnd()
    {
        m_State = State.EndTransition;
        JustStartedEnd = true;
    }

    public void End() => m_State = State.NoTransition;

    protected override void OnCreated()
    {
        Inst = this;
        NuageTab = Clouds.Below(Owner);
        foreach (var cloud in NuageTab)
            ListNuagePos.Add(cloud.Owner.LocalPosition);
    }

    protected override void OnFrame()
    {
        if (JustStartedEnd)
        {
            JustStartedEnd = false;
            ScTreasure.Inst!.SetCurrentStage(m_Goal);
            World.Pictures.FreeUnseenSoon();
        }
        if (m_State == State.StartTransition)
            ShowNextCloud();
        else if (m_State == State.EndTransition && ScTreasure.Inst is not { StagePictures.IsCompleted: false })
            LetCloudsLeave();
    }

    protected override void OnDestroyed()
    {
        if (Inst == this)
            Inst = null;
    }

    void ShowNextCloud()
    {
        if (!cloudPictures.IsCompleted || Clock.Time - m_NuageTime < CloudInterval)
            return;
        m_NuageTime = Clock.Time;
        NuageTab[ListNuage[m_NbNuage]].Owner.Active = true;
        if (++m_NbNuage < Clouds.Count)
            return;
        m_NbNuage = 0;
        StartEnd();
    }

    void LetCloudsLeave()
    {
        if (m_TransNuage == 0)
            World.Pictures.TidyBehindCover();
        m_NuageTime = Clock.Time;
        m_TransNuage += 2 * Clock.Delta;
        if (m_TransNuage < 1)
        {
            for (var i = 0; i < Clouds.Count; i++)
                Clouds.FlyAway(NuageTab[i], 1 - m_TransNuage * (ListNuage[i] * 0.5f + 1));
            return;
        }
        m_TransNuage = 0;
        m_State = State.NoTransition;
        foreach (var cloud in NuageTab)
            cloud.Owner.Active = false;
        Clouds.PutBack(NuageTab, ListNuagePos);
    }
}
