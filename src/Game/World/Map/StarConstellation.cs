namespace Quillfen.Tallyvale;

/// <summary>A figure in the sky with one star for each diamond of a level; those that the child has won are lit.</summary>
public sealed class StarConstellation : Component
{
    /// <summary>In the order in which they light up.</summary>
    public required List<Star> stars;

    /// <summary>A new count shows in the next frame, with a sparkle.</summary>
    public int achieved;

    int achievedOld;

    public int Achieved => achieved;
    public List<Star> Stars => stars;

    protected override void OnStarted() => UpdateState(animate: true);

    protected override void OnFrame()
    {
        if (achieved != achievedOld)
            UpdateState(animate: true);
    }

    public void ResetAchieved() => achieved = 0;
    public void AchieveStar() => achieved++;
    public void AchieveStar(int count) => achieved = count;
    public void Achieve() => achieved = stars.Count;

    public void UpdateState(int achieved, bool animate)
    {
        this.achieved = achieved;
        UpdateState(animate);
    }

    public void UpdateState(bool animate)
    {
        for (var i = 0; i < stars.Count; i++)
        {
            stars[i].State = i < achieved ? StarState.Open : StarState.Closed;
            if (!animate)
                stars[i].UpdateState(animate: false);
        }
        achievedOld = achieved;
    }
}
