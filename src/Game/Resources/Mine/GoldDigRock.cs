/*
 * Leads a loose rock from the wall to its end. CreateInstance copies one of the gold model's
 * templates, and a tap or a call of Disappear marks the rock as Destroyed and notes the time.
 * ManualUpdate then shrinks the picture and removes the rock, so it must go on being called after
 * the tap.
 */
using Quillfen.Tallyvale.Maths;
using Quillfen.Tallyvale.Scenes;
using Quillfen.Tallyvale.Sound;
using Quillfen.Tallyvale.Utilities;

namespace Quillfen.Tallyvale;

/// <summary>A loose rock in the wall. It takes the taps that are meant for the gold behind it, and bursts at the first.</summary>
public sealed class GoldDigRock(Sprite picture) : Touchable
{
    public enum State { OnWall, Destroyed, None }

    const float disapearanceDuration = 0.25f;

    /// <summary>
    /// Shared by all rocks, so that many vanishing together are held back as one sound.
    /// </summary>
    static readonly SoundThrottle burstSound = new(0.05f);

    public readonly Sprite picture = picture;
    /// <summary>
    /// Starts as OnWall, the first value of the enum.
    /// </summary>
    public State state;

    double startTime;
    float scaleBase;
    /// <summary>
    /// Stays null when the rock goes without a burst.
    /// </summary>
    ParticleSystem? burst;

    public static GoldDigRock CreateInstance(SceneObject parent, Vector3 localPosition)
    {
        var rockPrefabs = ((GoldModel)ModelBank.GetModel(Model.Gold)).m_ADecorRock;
        var rock = rockPrefabs[Chance.Whole(0, rockPrefabs.Length)].Copy(parent).Get<GoldDigRock>()!;
        rock.Owner.LocalPosition = localPosition;
        // Kept, because the shrinking starts from this size.
        rock.scaleBase = Chance.Between(1, 2);
        rock.SetSize(rock.scaleBase);
        return rock;
    }

    public override void OnTouchDown()
    {
        base.OnTouchDown();
        Disappear(bursts: true);
    }

    /// <summary>
    /// Only the first call counts; another would start the shrinking anew.
    /// </summary>
    public void Disappear(bool bursts)
    {
        if (state != State.OnWall)
            return;
        (state, startTime) = (State.Destroyed, Clock.Time);
        // Taps pass through at once, while the picture is still shrinking.
        Owner.SetHittable(false);
        burstSound.Play(Sounds.RockExplose, 0.4f);
        if (!bursts)
            return;
        var effect = MineLevel.Burst();
        Owner.Add(effect);
        effect.Position = effect.Position with { Z = MineLevel.BeforeRocks };
        burst = effect.Get<ParticleSystem>()!;
        burst.Play();
    }

    public override void ManualUpdate()
    {
        if (state != State.Destroyed)
            return;
        var elapsed = (float)(Clock.Time - startTime);
        // The change is -scaleBase, so a rock of 1.5 ends at 0 after 0.25 seconds, having swelled
        // a little first. Later frames keep it at 0 while the shards fly.
        SetSize(elapsed < disapearanceDuration ? InterpolateFct.BackEaseIn(elapsed, scaleBase, -scaleBase, disapearanceDuration) : 0);
        // The shards hang on this object and would vanish with it, so it waits for them. Without a
        // burst the shrinking alone decides.
        if (elapsed >= disapearanceDuration && burst is not { IsPlaying: true })
            Owner.Destroy();
    }

    void SetSize(float size) => picture.Owner.LocalScale = new(size, size, 1);
}
