/*
 * Turns one number, achieved, into the state of each diamond in the list. A plain write to
 * achieved is noticed by OnFrame, which compares it with achievedOld and shows the new count at
 * once. UpdateState with animate instead starts two routines, one that lights the diamond just won
 * and one that lets the next beckon. Two counters tell how many of these routines are under way,
 * and IsAnimating and UpdateStateAnimated rest on them. Disabling the component cuts a show short,
 * and enabling it shows the plain result of the count.
 */
using System.Reactive.Linq;
using Quillfen.Tallyvale.Sound;

namespace Quillfen.Tallyvale;

/// <summary>The diamonds of one level in the sky of the cave. How each of them looks follows from how many are won.</summary>
public sealed class DiamondConstellation : Component
{
    /// <summary>The constellation of the first level has this many diamonds.</summary>
    const int FirstSize = 6;

    const float FaintFigure = 0.45f;

    /// <summary>In the order in which they are bought.</summary>
    public List<Diamond> diamonds = [];

    /// <summary>The chalk drawing behind them, which lights up with the last one.</summary>
    public Sprite? figure;

    /// <summary>A new count shows in the next frame, without a show.</summary>
    public int achieved;

    /// <summary>Seconds from a diamond's lighting up until the next one beckons.</summary>
    public float achievableDelay = 2;

    /// <summary>
    /// No real count is -1, so nothing passes for up to date before the first UpdateState. The
    /// other two are counters and not flags because shows of successive diamonds can overlap.
    /// </summary>
    int achievedOld = -1, animatingAchieveCount, animatingAchievableCount;

    public int Achieved => achieved;
    public bool IsAnimating => animatingAchieve || animatingAchievable;

    bool animatingAchieve => animatingAchieveCount > 0;
    bool animatingAchievable => animatingAchievableCount > 0;

    protected override void OnEnabled() => UpdateState(animate: false);

    protected override void OnFrame()
    {
        if (achieved != achievedOld)
            UpdateState(animate: false);
        if (figure == null)
            return;
        // One diamond means the constellation of the last level.
        var alpha = diamonds.Count == 1 && DiamondProgressionManager.Inst is { save.gameFinished: true } ? 0 // the feast needs the room
            : IsAchieved() ? 1 : FaintFigure;
        // Moves by at most one frame's time, so a full change of 1 takes a second and the way from
        // 0.45 to 1 takes 0.55 seconds.
        figure.Alpha += Math.Clamp(alpha - figure.Alpha, -Clock.Delta, Clock.Delta);
    }

    protected override void OnDisabled() => StopAnimating();

    public bool IsAchieved() => achieved == diamonds.Count;
    public bool IsNextAchieved() => achieved + 1 == diamonds.Count;
    public bool IsAchievedAndUpToDate() => IsAchieved() && achieved == achievedOld;

    /// <summary>The next one to be had.</summary>
    public Diamond GetDiamond() => GetDiamond(achieved);
    /// <summary>
    /// An index past the end gives the last diamond, as GetDiamond() does once all are won. The
    /// list must not be empty, since Math.Clamp throws when its upper bound of -1 lies below 0.
    /// </summary>
    public Diamond GetDiamond(int index) => diamonds[Math.Clamp(index, 0, diamonds.Count - 1)];
    /// <summary>
    /// Gives -1 for a diamond that is not in the list, while the tests by index expect 0 to Count -
    /// 1.
    /// </summary>
    public int GetDiamondIndex(Diamond diamond) => diamonds.IndexOf(diamond);

    public bool IsDiamondAlreadyAchieved(int index) => index < achieved - 1;
    public bool IsDiamondPreviousAchieved(int index) => index == achieved - 2 && index > 0;
    public bool IsDiamondAchieved(int index) => index == achieved - 1;
    public bool IsDiamondAchievable(int index) => index == achieved;
    public bool IsDiamondUnachieved(int index) => index > achieved;
    public bool IsDiamondLast(int index) => index == diamonds.Count - 1;

    public bool IsDiamondAlreadyAchieved(Diamond diamond) => IsDiamondAlreadyAchieved(GetDiamondIndex(diamond));
    public bool IsDiamondPreviousAchieved(Diamond diamond) => IsDiamondPreviousAchieved(GetDiamondIndex(diamond));
    public bool IsDiamondAchieved(Diamond diamond) => IsDiamondAchieved(GetDiamondIndex(diamond));
    public bool IsDiamondAchievable(Diamond diamond) => IsDiamondAchievable(GetDiamondIndex(diamond));
    public bool IsDiamondUnachieved(Diamond diamond) => IsDiamondUnachieved(GetDiamondIndex(diamond));
    public bool IsDiamondLast(Diamond diamond) => diamonds.LastOrDefault() == diamond;

    /// <summary>The very first diamond of the game.</summary>
    public bool IsDiamondFirst(Diamond diamond) => diamonds.Count == FirstSize && diamond == diamonds[0];

    public DiamondState GetDiamondState(Diamond diamond) => GetDiamondState(GetDiamondIndex(diamond));

    /// <summary>
    /// With 3 won of 6, places 0 and 1 are NextAchieved, 2 is Achieved, 3 is Achievable, and 4 and
    /// 5 are Unachieved.
    /// </summary>
    public DiamondState GetDiamondState(int index) =>
        IsDiamondAlreadyAchieved(index) ? DiamondState.NextAchieved
        : IsDiamondAchieved(index) ? DiamondState.Achieved
        : IsDiamondAchievable(index) ? DiamondState.Achievable
        : DiamondState.Unachieved;

    public void AchieveDiamond() => achieved++;
    public void ResetAchieved() => achieved = 0;
    public void AchieveConstellation() => achieved = diamonds.Count;
    public void AchieveConstellation(int count) => achieved = count;
    /// <summary>
    /// Only the upper end is held; a negative count passes.
    /// </summary>
    public void ValidateAchievedValue() => achieved = Math.Min(achieved, diamonds.Count);

    /// <summary>
    /// Count and show belong in one call: if achieved were written alone, OnFrame would show it
    /// without animation.
    /// </summary>
    public void UpdateState(int count, bool animate)
    {
        achieved = count;
        UpdateState(animate);
    }

    /// <summary>
    /// Ends only when the next diamond beckons too, and at once if nothing is played.
    /// </summary>
    public IEnumerator<Wait?> UpdateStateAnimated(int count)
    {
        UpdateState(count, animate: true);
        while (IsAnimating)
            yield return null;
    }

    /// <summary>Only one more diamond is played as a show; any other change is there at once.</summary>
    public void UpdateState(bool animate)
    {
        ValidateAchievedValue();
        // A running show would otherwise still light a diamond that is no longer won.
        if (achieved < achievedOld)
            StopAnimating();
        // From 2 to 3 is played, from 2 to 4 is not. This has to be worked out before achievedOld
        // takes the new count.
        var isPlayed = animate && achieved == achievedOld + 1 && Owner.IsActiveInScene;
        achievedOld = achieved;
        foreach (var diamond in diamonds)
            switch (GetDiamondState(diamond))
            {
                case DiamondState.Achievable when isPlayed:
                    Run(AchievableAnimation(diamond));
                    break;
                case DiamondState.Achieved when isPlayed:
                    // The beam that leads here belongs to the diamond before, which this same loop
                    // sets to NextAchieved. The very first diamond has none before it and does not
                    // wait.
                    Run(AchieveAnimation(diamond, IsDiamondLast(diamond), waitForBeamToFinish: !IsDiamondFirst(diamond)));
                    break;
                case var state:
                    diamond.State = state;
                    break;
            }
    }

    /// <summary>
    /// Stops at 0, because a rating request may end after StopAnimating has cleared the counter;
    /// below 0, the next show would not count as running.
    /// </summary>
    public void FinishAchieveAnimation() => animatingAchieveCount = Math.Max(0, animatingAchieveCount - 1);

    void StopAnimating()
    {
        StopRoutines();
        // Stopped routines never reach their own counting down, and IsAnimating would stay true.
        animatingAchieveCount = animatingAchievableCount = 0;
    }

    IEnumerator<Wait?> AchievableAnimation(Diamond diamond)
    {
        animatingAchievableCount++;
        // The next one beckons achievableDelay after the beam has arrived: with 2 seconds, that is
        // 1.2 after the burst, which itself follows the lighting by 0.8.
        yield return Wait.Seconds(diamond.Beam!.StartLifetime + achievableDelay);
        diamond.State = DiamondState.Achievable;
        animatingAchievableCount--;
    }

    IEnumerator<Wait?> AchieveAnimation(Diamond diamond, bool last, bool waitForBeamToFinish)
    {
        animatingAchieveCount++;
        if (waitForBeamToFinish)
            yield return Wait.Seconds(diamond.Beam!.StartLifetime);
        // No later win can raise the last diamond to NextAchieved, the state that plays its beam,
        // so it is done here.
        diamond.State = last ? DiamondState.NextAchieved : DiamondState.Achieved;
        yield return Wait.Seconds(0.8f);

        diamond.Explode();
        SoundMgr.PlaySoundOnCam(Sounds.Yeah4, 0.4f);
        yield return Wait.Seconds(diamond.Explosion!.StartLifetime);

        // Just one branch may count down. With a rating request the show lasts until that has
        // ended, so whoever waits for IsAnimating waits for the answer too.
        if (IsDiamondFirst(diamond) && ProfileContextManager.AppContextService is { } layer && layer.CanShowRateAppDialog())
            AskForRating(layer);
        else
            FinishAchieveAnimation();
    }

    // The show goes on however the request ends.
    void AskForRating(IAppContextServiceLayer layer) => Observable.Defer(layer.RequestRateApp).Take(1).Finally(FinishAchieveAnimation)
        .Subscribe(static answer => Log.Info($"requesting review result:{answer}"), static failure => Log.Error($"exception requesting review:{failure}"))
        .EndWith(this);
}
