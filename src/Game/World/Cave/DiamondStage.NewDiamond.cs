using Quillfen.Tallyvale.Core.Animation;
using Quillfen.Tallyvale.Scenes;
using Quillfen.Tallyvale.Sound;
using Quillfen.Tallyvale.Utilities;
using static Quillfen.Tallyvale.Maths.InterpolateFct;

namespace Quillfen.Tallyvale;

// The way of a diamond that has been paid for: into the guide's hands, at the child's touch to its rock, and there it lights up.
public sealed partial class DiamondStage
{
    const float HeldScale = 2, Volume = 0.4f;

    /// <summary>Who is told when the diamond has reached its place. Until then it is owed, whatever becomes of its picture.</summary>
    Action? dealAcknowledged;

    Diamond? dealDiamond;
    Routine? diamondAppearingRoutine;
    bool isLighting;

    /// <summary>The guide holds a diamond and waits for the child's touch.</summary>
    public bool OffersDiamond => dealDiamond?.Owner.Parent == aubergine.DiamondContainer && !isRiding;

    public void GenerateNewDiamond(Action dealAcknowledged)
    {
        this.dealAcknowledged = dealAcknowledged;
        LetFloat(HandOver(HeldScale));
    }

    public IEnumerator<Wait?> GenerateNewDiamondAnimated(Action dealAcknowledged)
    {
        this.dealAcknowledged = dealAcknowledged;
        while (isRiding) // a saved game goes on in the cave
            yield return null;
        animating = true;
        SoundMgr.PlaySoundOnCam(Sounds.TransfoDoOnes, Volume);
        yield return Wait.Seconds(1);

        var diamond = HandOver(scale: 0);
        yield return Wait.For(diamondAppearingRoutine = Run(AnimationUtils.Scale(diamond, 0, HeldScale, 0.6f)));
        if (diamondAppearingRoutine == null) // it has been touched, and its flight has taken over
            yield break;
        diamondAppearingRoutine = null;
        LetFloat(diamond);
        animating = false;
    }

    SceneObject HandOver(float scale)
    {
        dealDiamond?.Owner.DestroyNow();
        var diamond = DiamondTemplates.Loose(constellation!.diamonds.Count);
        dealDiamond = diamond.Get<Diamond>()!;
        dealDiamond.ShowAhead();
        diamond.LocalScale = new(scale);
        aubergine.DiamondContainer.Add(diamond);
        aubergine.HoldDiamond();
        return diamond;
    }

    static void LetFloat(SceneObject diamond)
    {
        diamond.LocalScale = new(HeldScale);
        diamond.Add(new Levitator { amplitude = 0.28f, speed = 2.27f });
        diamond.Add(new Pulsor { amplitude = 0.6f, speed = 2.27f });
    }

    void OnNewDiamondTouched(Touchable _)
    {
        if (!OffersDiamond)
            return;
        diamondAppearingRoutine?.Stop();
        diamondAppearingRoutine = null;
        aubergine.ThrowDiamond();
        Run(NewDiamondToConstellationAnimation(dealDiamond!.Owner, constellation!.GetDiamond()));
    }

    IEnumerator<Wait?> NewDiamondToConstellationAnimation(SceneObject diamond, Diamond target)
    {
        animating = true;
        diamond.Get<Levitator>()?.Enabled = false;
        diamond.Get<Pulsor>()?.Enabled = false;
        diamond.SetParent(target.Owner.Parent);
        var start = diamond.LocalPosition with { Z = -2 };
        SoundMgr.PlaySoundOnCam(Sounds.BonusAppear, Volume);
        Run(AnimationUtils.Scale(diamond, diamond.LocalScale.X, 1, 1));
        yield return Wait.For(AnimationUtils.Move(diamond, start, target.Owner.LocalPosition, 1, Equations.BackEaseOut, Equations.CircEaseOut));

        target.ShowAhead();
        diamond.Destroy();
        var acknowledge = dealAcknowledged!;
        (dealDiamond, dealAcknowledged) = (null, null);
        acknowledge();
        yield return Wait.Seconds(3);
        SoundMgr.PlaySoundOnCam(Sounds.CaveConstellation, Volume);
        animating = isLighting;
    }

    /// <summary>The camera comes near, the diamond that has just arrived lights up, and the counter counts it.</summary>
    public IEnumerator<Wait?> AnimateAchieveDiamond()
    {
        var sky = constellation!;
        while (isRiding)
            yield return null;
        animating = isLighting = true;
        World.Pictures.MakeInAdvance(sky.Owner, LifeToken); // the comet does not wait for its own
        yield return Wait.For(ZoomInAnimation(1.8f));
        AllowDragging(false);
        yield return Wait.EndOfFrame;

        aubergine.State = DiamondAubergineState.VeryHappy;
        yield return Wait.For(sky.UpdateStateAnimated(sky.Achieved + 1));
        yield return Wait.Seconds(0.2f);
        if (sky.IsAchieved())
        {
            SoundMgr.PlaySoundOnCam(Sounds.SuperWinBeginning, Volume);
            foreach (var diamond in sky.diamonds)
                diamond.Burst();
            SoundMgr.PlaySoundOnCam(Sounds.Yeah6, Volume);
        }
        yield return Wait.For(ZoomOutAnimation());
        yield return Wait.Seconds(1);

        aubergine.State = DiamondAubergineState.IdleFrontal;
        animating = isLighting = false;
        Run(AnimateDiamondCounter());
    }

    IEnumerator<Wait?> AnimateDiamondCounter()
    {
        var counter = BkCounterMgr.Of(Model.Diamond);
        while (!counter.m_IsVisible)
            yield return null;
        var picture = DiamondCounter.Picture(constellation!);
        picture.State = DiamondState.Achieved;
        counter.StartBlinking(2);
        counter.StartBouncing(2);
        yield return Wait.Seconds(1);
        counter.SetNb(constellation!.Achieved);
        picture.Explode();
    }
}
